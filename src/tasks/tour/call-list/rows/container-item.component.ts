/*
 * Shows a container call as a call card and puts a group with its child calls inside, under a
 * caption with their number. Clicks on the card and on a child leave through separate outputs, and
 * both carry the item concerned, so the parent can tell them apart without looking anything up.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import type { TaskItem } from '../../../../work/day/call-list-item';
import type { LayoutTemplate } from '../../../../layout/model/layout-template';
import { CallCardComponent } from './call-card.component';
import { CallListContainerItemChildComponent } from './container-item-child.component';

/** A call that carries others, which are opened one by one. */
@Component({
  selector: 'oxel-call-list-container-item',
  imports: [CallCardComponent, CallListContainerItemChildComponent, TranslocoPipe],
  template: `
    <oxel-call-card
      [item]="containerItem()"
      [parentGuid]="parentGuid()"
      [layoutTemplate]="layoutTemplate()"
      (cardClick)="callListContainerItemClick.emit(containerItem())"
    >
      <oxel-group [summary]="'call_list_container_item_childs_caption' | transloco">
        <oxel-badge slot="summary" color="medium" [value]="containerItem().children?.length" />
        @for (child of containerItem().children; track child.data.Nr) {
          <oxel-call-list-container-item-child
            [task]="child"
            [parentGuid]="parentGuid()"
            (childClick)="callListContainerItemChildClick.emit(child)"
          />
        }
      </oxel-group>
    </oxel-call-card>
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallListContainerItemComponent {
  /**
   * The children may be missing: the loop then draws no rows. Rows are tracked by Nr, so these
   * numbers have to differ within one container.
   */
  readonly containerItem = input.required<TaskItem>();
  readonly parentGuid = input.required<string>();
  /**
   * Applies to the container's own card; the child rows have a fixed layout and do not get it.
   */
  readonly layoutTemplate = input<LayoutTemplate | null>();

  readonly callListContainerItemClick = output<TaskItem>();
  readonly callListContainerItemChildClick = output<TaskItem>();
}
