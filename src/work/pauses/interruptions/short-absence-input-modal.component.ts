/*
 * Lets the user enter the type, day, begin, duration and note of an interruption. Day and time
 * have separate fields and stay apart in the working copy: picking a day sets only `date`, picking
 * a time only `begin`. They are joined when the time field is filled and again on submit, so a new
 * day does not lose the chosen time. Submit closes the modal with the data, cancel and back close
 * it without.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, input } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { DurationFieldComponent } from '../form/duration-field.component';
import { MomentFieldComponent } from '../form/moment-field.component';
import { PauseFormComponent } from '../form/pause-form.component';
import { AbsenceNoteFieldComponent } from './absence-note-field.component';
import { AbsenceTypeFieldComponent } from './absence-type-field.component';
import { beginOnDay } from './short-absence-form';
import { ShortAbsenceModalBase } from './short-absence-modal-base';

/** Enters a new interruption, or changes a planned one. */
@Component({
  selector: 'oxel-short-absence-input-modal',
  imports: [
    AbsenceNoteFieldComponent,
    AbsenceTypeFieldComponent,
    DurationFieldComponent,
    MomentFieldComponent,
    PauseFormComponent,
    TranslocoPipe,
  ],
  template: `
    @let data = shortAbsenceData();
    <oxel-pause-form [heading]="'global_label_absenceduringtheday' | transloco" (back)="closeModal()">
      <oxel-absence-type-field
        [types]="interruptionTypes()"
        [typeNr]="selectedTypeNo()"
        (typeNrChange)="onShortAbsenceTypeChange($event)"
      />
      <oxel-moment-field
        part="date"
        testId="interruption-modal-date"
        [label]="'global_label_date' | transloco"
        [earliest]="minShortAbsenceBegin()"
        [moment]="data.date"
        (momentChange)="change({ date: $event })"
      />
      <oxel-moment-field
        part="time"
        testId="interruption-modal-time"
        [label]="'service_start_time' | transloco"
        [earliest]="minShortAbsenceBegin()"
        [moment]="beginOnDay(data)"
        (momentChange)="change({ begin: $event })"
      />
      <oxel-duration-field
        dataId="interruption-modal"
        [label]="'service_duration_minutes' | transloco"
        [minutes]="data.duration"
        (minutesChange)="change({ duration: $event })"
      />
      <oxel-absence-note-field [text]="data.text" (textChange)="change({ text: $event })" />
      <oxel-button
        footer
        expand="block"
        fill="outline"
        data-test-id="interruption-modal-close"
        (buttonClick)="closeModal()"
      >
        {{ 'interruption_modal_cancel_button' | transloco }}
      </oxel-button>
      <oxel-button
        footer
        expand="block"
        data-test-id="interruption-modal-submit"
        (buttonClick)="submit(isUpdate())"
      >
        {{ 'interruption_modal_submit_button' | transloco }}
      </oxel-button>
    </oxel-pause-form>
  `,
  styles: `
    [footer] {
      flex: 1;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShortAbsenceInputModalComponent extends ShortAbsenceModalBase {
  /**
   * Only decides the `confirmation` mark of the result. The fields are filled from `interruption`,
   * whatever is set here.
   */
  readonly isUpdate = input(false);

  /**
   * Gives the time field its moment on the chosen day, since `begin` alone may still carry another
   * date.
   */
  protected readonly beginOnDay = beginOnDay;

  /** Each type brings its usual length along. */
  protected onShortAbsenceTypeChange(typeNr: number): void {
    // Undefined for a number that is not in the list as well as for a type without a length.
    const duration = this.interruptionTypes().find(({ Nr }) => Nr === typeNr)?.Duration;
    // Spreading `false` adds nothing, so the present duration stays, whereas `duration: undefined`
    // would overwrite it. With 30 in the form, a type of 45 minutes sets 45 and a type without a
    // length leaves 30.
    this.change({ typeNr, ...(duration !== undefined && { duration }) });
  }
}
