/*
 * Shows an interruption for the technician to confirm, correct or delete. Edits go through
 * `change()` into the working copy inherited from the base class, and the day, the end and the
 * error text are computed from that copy. The end is never entered, as it follows from begin and
 * duration. While the times lie outside the limits, the error appears and the submit button is
 * disabled; otherwise that button closes the modal with a result marked as a confirmation.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { addMinutes } from 'date-fns';
import { formatWithLocale } from '../../../core/dates/date-texts';
import { getEntityLabel } from '../../../core/entities/get-entity-label';
import { TimerService } from '../../../platform/timers/timer.service';
import { DurationFieldComponent } from '../form/duration-field.component';
import { MomentFieldComponent } from '../form/moment-field.component';
import { PauseFormComponent } from '../form/pause-form.component';
import { AbsenceNoteFieldComponent } from './absence-note-field.component';
import { AbsenceTypeFieldComponent } from './absence-type-field.component';
import { changeTime, isOutOfLimits } from './short-absence-form';
import { ShortAbsenceModalBase } from './short-absence-modal-base';

/** Confirms or corrects a planned interruption when it is over, or deletes it. */
@Component({
  selector: 'oxel-short-absence-confirmation-modal',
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
    <oxel-pause-form
      [heading]="title() || ('global_label_absenceduringtheday' | transloco)"
      (back)="closeModal()"
    >
      <oxel-absence-type-field
        [types]="interruptionTypes()"
        [typeNr]="selectedTypeNo()"
        (typeNrChange)="change({ typeNr: $event })"
      />
      <p class="day">{{ day() }}</p>
      <oxel-moment-field
        part="time"
        testId="interruption-modal-edit-start-time"
        [label]="'service_start_time' | transloco"
        [earliest]="minShortAbsenceBegin()"
        [moment]="data.begin"
        (momentChange)="change(changeTime(data, $event, tour))"
      />
      <oxel-duration-field
        dataId="interruption-modal"
        testId="interruption-modal-edit"
        [label]="'service_duration_minutes' | transloco"
        [most]="480"
        [minutes]="data.duration"
        (minutesChange)="change({ duration: $event })"
      />
      <div>
        <oxel-moment-field
          part="time"
          testId="interruption-modal-edit-end-time"
          [label]="'service_end_time' | transloco"
          [moment]="endTime()"
          [disabled]="true"
        />
        @if (latestEnd(); as latest) {
          <p class="oxel-field-message error" role="alert" data-test-id="interruption-modal-edit-error-text">
            <oxel-icon name="alert-circle" />
            {{ 'interruption_report_time_restriction' | transloco: { Variable: latest } }}
          </p>
        }
      </div>
      <oxel-absence-note-field [text]="data.text" (textChange)="change({ text: $event })" />
      <oxel-button
        class="delete"
        fill="clear"
        color="danger"
        data-test-id="short_absence_item_delete"
        (buttonClick)="delete()"
      >
        <oxel-icon slot="start" name="trash-outline" />
        {{ 'interruption_modal_delete_button' | transloco }}
      </oxel-button>
      <oxel-button
        footer
        expand="block"
        fill="outline"
        data-test-id="interruption-modal-edit-close"
        (buttonClick)="closeModal()"
      >
        {{ 'interruption_modal_cancel_button' | transloco }}
      </oxel-button>
      <oxel-button
        footer
        expand="block"
        data-test-id="interruption-modal-edit-submit"
        [disabled]="latestEnd() !== null"
        (buttonClick)="submit(true)"
      >
        {{ 'interruption_modal_submit_button' | transloco }}
      </oxel-button>
    </oxel-pause-form>
  `,
  styles: `
    [footer] {
      flex: 1;
    }

    .day {
      margin: 0;
      padding-inline: var(--size-L);
      font: var(--look-text-row-title);
      font-weight: var(--look-weight-strong);
    }

    .delete {
      justify-self: start;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShortAbsenceConfirmationModalComponent extends ShortAbsenceModalBase {
  /** How many minutes after now an end may lie; 0 sets no limit. */
  readonly maxTimeOverDraft = input(0);
  /** Deletes the interruption of that number, if the technician means it. */
  readonly deleteClicked = input.required<(nr: number) => Promise<boolean>>();

  /**
   * Exposed for the template. A corrected time can move the day too, so its result replaces `date`
   * and `begin` in one change.
   */
  protected readonly changeTime = changeTime;
  /**
   * Has `latestEnd` judged afresh every minute. The equality that always says false makes each
   * tick notify, even if the timer emits an equal value.
   */
  private readonly minute = toSignal(inject(TimerService).getMinutelyTimer(), { equal: () => false });

  /**
   * Taken from the type the interruption came with, not the one now selected, so the heading stays
   * put while the user tries other types. It is undefined for a missing or unknown type, and the
   * template then falls back to the general label.
   */
  protected readonly title = computed(() => {
    const type = this.interruptionTypes().find(({ Nr }) => Nr === this.interruption()?.InterruptionTypeNr);
    return type && getEntityLabel(type);
  });
  /**
   * This form has no field for the day, yet a corrected time can shift it across midnight, so it
   * is shown as text.
   */
  protected readonly day = computed(() => formatWithLocale(this.shortAbsenceData().date, 'PP'));
  /**
   * Whole dates are added up, not times of day: a begin at 23:50 with 45 minutes ends at 00:35 on
   * the next day.
   */
  protected readonly endTime = computed(() => {
    const { begin, duration } = this.shortAbsenceData();
    return addMinutes(begin, duration);
  });
  /** Null while begin and end can be reported. */
  protected readonly latestEnd = computed(() => {
    // Read only to depend on the tick. `new Date()` is no signal, so without this line the limit
    // would stand still while the form is open.
    this.minute();
    const latest = addMinutes(new Date(), this.maxTimeOverDraft());
    // With 0 the end has no bound and only the begin can fail. With 15 at 11:00, an end at 11:15
    // still passes and one at 11:16 does not.
    const limits = { earliest: this.minimumTime(), latest: this.maxTimeOverDraft() > 0 ? latest : null };
    const isWrong = isOutOfLimits(this.shortAbsenceData().begin, this.endTime(), limits);
    return isWrong ? formatWithLocale(latest, 'HH:mm') : null;
  });

  protected async delete(): Promise<void> {
    // The modal stays open on false, so the technician can go on with the form and the edits are
    // kept.
    if (await this.deleteClicked()(this.shortAbsenceData().nr)) this.closeModal();
  }
}
