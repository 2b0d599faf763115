/*
 * Draws a compact row for a call inside a container. The border colour comes from the call's
 * status, the icon from whether the call is due on the date of the active tour, and the second
 * line from its address. A click is reported without a payload, so the parent has to know which
 * call the row stands for.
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
import type { TaskItem } from '../../../../work/day/call-list-item';
import { isContainerChildDue } from '../../../../work/day/calls-and-tours';
import { getStatusColor } from '../../../../work/day/status-colors';
import { EntityDataService } from '../../../../sync/data/entity-data.service';

/** A call that a container carries: its status in colour, who and where, and a sign where it has to be done today. */
@Component({
  selector: 'oxel-call-list-container-item-child',
  template: `
    <oxel-item [prefixed]="true" [condensed]="true" divider="half" (primaryAction)="childClick.emit()">
      <oxel-icon
        slot="prefix"
        size="medium"
        [name]="isCompulsory() ? 'alert-circle-outline' : 'help-circle-outline'"
        [color]="isCompulsory() ? 'warning' : 'medium'"
      />
      <oxel-text [text]="task().data.Name" />
      <oxel-text color="medium" [condensed]="true" [text]="address()" />
    </oxel-item>
  `,
  styles: `
    :host {
      display: block;
      border-inline-start: var(--size-S) solid;
      cursor: pointer;
    }

    :host(:active) {
      background: var(--look-ground);
    }
  `,
  host: { '[style.border-color]': 'statusColor()' },
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallListContainerItemChildComponent {
  private readonly entityData = inject(EntityDataService);

  readonly task = input.required<TaskItem>();
  readonly parentGuid = input.required<string>();

  readonly childClick = output<void>();

  protected readonly statusColor = computed(() => getStatusColor(this.task().status));
  /**
   * Without an active tour, or with one that has no date, the call does not count as due, and the
   * row shows the question mark in place of the alert sign.
   */
  protected readonly isCompulsory = computed(() => {
    const tour = this.entityData.getActive({ parentGuid: this.parentGuid() }, 'TourData');
    return !!tour?.Date && isContainerChildDue(this.task().data, tour.Date);
  });
  /**
   * Empty parts leave no stray comma or space: a street without postal code and city stands alone,
   * and with a city but no postal code the trim removes the leading space.
   */
  protected readonly address = computed(() => {
    const { Street, PostalCode = '', City = '' } = this.task().data;
    return [Street, `${PostalCode} ${City}`.trim()].filter(Boolean).join(', ');
  });
}
