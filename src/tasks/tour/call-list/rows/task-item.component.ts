/*
 * Shows a call as a card and, above it, a line with the distance and duration of the way there.
 * The card gets the item, the layout and the dots for related calls; clicks on the card and on a
 * dot leave through separate outputs. The shown values are computed signals, so they follow the
 * inputs, and the approach follows the distance unit of the settings as well.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { TaskItem } from '../../../../work/day/call-list-item';
import { getStatusColor } from '../../../../work/day/status-colors';
import { InterpolationService } from '../../../../expressions/services/interpolation.service';
import type { LayoutTemplate } from '../../../../layout/model/layout-template';
import { DistanceUnitService } from '../../../../platform/format/distance-unit.service';
import { DurationFormatter } from '../../../../platform/format/duration-formatter';
import { AppSettingsService } from '../../../../platform/settings/app-settings.service';
import type { WorkflowText } from '../../../../state/oxel/definitions/workflow-text';
import { isOpen } from '../../../../work/task-list/open-items';
import { CallCardComponent } from './call-card.component';
import { mapToRelationDots, type RelationDot } from './relation-dots';

/** A call, and the way there as long as it lies ahead. */
@Component({
  selector: 'oxel-call-list-task-item',
  imports: [CallCardComponent],
  template: `
    @if (approach(); as approach) {
      <oxel-tour-item
        dot-icon="car"
        dot-position="center"
        [card]="false"
        [condensed]="true"
        [disabled]="true"
        [dotColor]="dotColor()"
        [dotBackground]="dotBackground()"
      >
        <span slot="content" class="approach">{{ approach }}</span>
      </oxel-tour-item>
    }
    <oxel-call-card
      [item]="taskItem()"
      [parentGuid]="parentGuid()"
      [layoutTemplate]="layoutTemplate()"
      [relationDots]="relationDots()"
      (cardClick)="callListTaskItemClick.emit(taskItem())"
      (relationClick)="callListRelationDotClick.emit($event)"
    />
  `,
  styles: `
    oxel-tour-item {
      margin-bottom: 12px;
    }

    .approach {
      display: block;
      padding-inline-start: 12px;
      color: var(--color-gray-600);
      font: var(--look-text-body);
      font-weight: var(--look-weight-label);
      font-variant-numeric: tabular-nums;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallListTaskItemComponent {
  private readonly texts = inject(InterpolationService);
  private readonly distances = inject(DistanceUnitService);
  private readonly durations = inject(DurationFormatter);
  /**
   * Turned into a signal so that a computed value can depend on it; toSignal also ends the
   * subscription when the component is destroyed.
   */
  private readonly distanceUnit = toSignal(inject(AppSettingsService).selectDistanceUnit);

  readonly taskItem = input.required<TaskItem>();
  readonly parentGuid = input.required<string>();
  readonly layoutTemplate = input<LayoutTemplate | null>();
  /** How related calls are called. */
  readonly relationText = input<WorkflowText>();

  readonly callListTaskItemClick = output<TaskItem>();
  readonly callListRelationDotClick = output<RelationDot>();

  protected readonly dotColor = computed(() => getStatusColor(this.taskItem().status, 'color'));
  protected readonly dotBackground = computed(() => getStatusColor(this.taskItem().status));
  /** Nothing for a call that is done, and for one where nobody has to drive. */
  protected readonly approach = computed(() => {
    // The value itself is not used. Reading it makes the approach depend on the unit, so the text
    // is formatted anew when the unit changes; without this line the old text could stay.
    this.distanceUnit();
    const { TourApproachInMeters = 0, TourApproachMin = 0 } = this.taskItem().data;
    // One of the two is enough: 0 metres and 5 minutes still give a line with both parts, while 0
    // and 0 give null and the template leaves the line out.
    if (!isOpen(this.taskItem()) || (!TourApproachInMeters && !TourApproachMin)) return null;
    return `${this.distances.formatDistance(TourApproachInMeters)} / ${this.durations.formatMinutes(TourApproachMin)}`;
  });
  /**
   * Once the status is past arrival, the names are not asked for and the dots come without text,
   * but they stay and keep the number of the call they lead to.
   */
  protected readonly relationDots = computed(() =>
    mapToRelationDots(this.taskItem(), (callNr) => this.nameOf(callNr)),
  );

  /**
   * Called while relationDots is computed, so a change of the text or of parentGuid renews the
   * dots. The related call, not the shown one, is the selected entity of the context.
   */
  private nameOf(callNr: number): string {
    const context = {
      parentGuid: this.parentGuid(),
      selectedEntityName: 'Task',
      selectedEntityId: callNr,
    };
    return this.texts.getCustomTextValue(this.relationText(), context);
  }
}
