/*
 * Shows an absence as one row with the title and colour that its data carries, and hands the whole
 * absence item back to the parent when the row is clicked.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input, output } from '@angular/core';
import type { AbsenceItem } from '../../../../work/day/call-list-item';

/** A day on which the technician is away. */
@Component({
  selector: 'oxel-call-list-absence-item',
  template: `
    <oxel-event-item
      [elevation]="true"
      [text]="absenceItem().data.localizedTitle"
      [color]="absenceItem().data.hexColor"
      (eventClick)="callListAbsenceItemClick.emit(absenceItem())"
    />
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallListAbsenceItemComponent {
  readonly absenceItem = input.required<AbsenceItem>();
  readonly callListAbsenceItemClick = output<AbsenceItem>();
}
