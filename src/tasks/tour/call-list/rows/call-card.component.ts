import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import type { TaskItem } from '../../../../work/day/call-list-item';
import { getStatusColor } from '../../../../work/day/status-colors';
import { timeOfItem } from '../../../../work/day/time-of-item';
import { defaultTaskItemLayout } from '../../../../layout/defaults/default-task-item-layout';
import type { LayoutContext } from '../../../../layout/model/layout-context';
import type { LayoutTemplate } from '../../../../layout/model/layout-template';
import { UserTaskLayoutComponent } from '../../../../layout/screen/user-task-layout.component';
import { DateFormatter } from '../../../../platform/format/date-formatter';
import { LeafletTileLoaderService } from '../../../../sync/transport/leaflet-tile-loader.service';
import { isOpen } from '../../../../work/task-list/open-items';
import { callTypeIcon } from './call-type-icon';
import type { RelationDot } from './relation-dots';

/** The card of a call, with what the workflow lays out for it. Details of the call go inside. */
@Component({
  selector: 'oxel-call-card',
  imports: [UserTaskLayoutComponent],
  template: `
    <oxel-tour-item
      [dotText]="time()"
      [dotIcon]="icon()"
      [dotColor]="dotColor()"
      [dotBackground]="dotBackground()"
      [relationDots]="relationDots()"
      [disabled]="item().disabled"
      [overlay]="item().readonly"
      [mapShow]="isOpen()"
      [mapX]="item().data.GeoX || undefined"
      [mapY]="item().data.GeoY || undefined"
      [loadLeafletTile]="loadTile()"
      (tourItemClick)="cardClick.emit()"
      (relationDotClick)="relationClick.emit($any($event).detail)"
    >
      <oxel-user-task-layout slot="content" [layoutTemplate]="shownLayout()" [context]="layoutContext()" />
      <div slot="details"><ng-content /></div>
    </oxel-tour-item>
  `,
  styles: `
    oxel-user-task-layout {
      padding-top: var(--size-M);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallCardComponent {
  private readonly dates = inject(DateFormatter);

  readonly item = input.required<TaskItem>();
  readonly parentGuid = input.required<string>();
  readonly layoutTemplate = input<LayoutTemplate | null>();
  readonly relationDots = input<readonly RelationDot[]>();

  readonly cardClick = output<void>();
  /** Named unlike the event inside, which bubbles out of the card and would be heard as well. */
  readonly relationClick = output<RelationDot>();

  /** Nobody has to find the way to a call that is done. */
  protected readonly isOpen = computed(() => isOpen(this.item()));
  protected readonly loadTile = inject(LeafletTileLoaderService).loadTile;
  /** Nobody has planned yet when a call is due that has just been taken from the pool. */
  protected readonly time = computed(() => this.dates.formatTime(timeOfItem(this.item())));
  protected readonly icon = computed(() => callTypeIcon(this.item().data.TaskType));
  protected readonly dotColor = computed(() => getStatusColor(this.item().status, 'color'));
  protected readonly dotBackground = computed(() => getStatusColor(this.item().status));
  protected readonly shownLayout = computed(() => this.layoutTemplate() ?? defaultTaskItemLayout);

  private readonly callNr = computed(() => this.item().data.Nr);
  /** Without the activity: when the list is shown again, its cards are still the same. */
  protected readonly layoutContext = computed((): LayoutContext => ({
    selectedEntityName: 'Task',
    selectedEntityId: this.callNr(),
    parentGuid: this.parentGuid(),
  }));
}
