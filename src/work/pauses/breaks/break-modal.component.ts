/*
 * Shows a form for the begin and length of a break and hands both back through the modal
 * controller. The inputs seed two local signals, the fields write to these, and submitting
 * dismisses the form with their values. Going back dismisses it without a result, which the
 * callers in `BreakReportService` treat differently.
 */
import {
  ChangeDetectionStrategy,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { DurationFieldComponent } from '../form/duration-field.component';
import { MomentFieldComponent } from '../form/moment-field.component';
import { PauseFormComponent } from '../form/pause-form.component';

export interface BreakModalInputs {
  readonly timeStampDate: Date;
  /** Minutes. */
  readonly breakDuration: number;
  /** The begin is reported already and can't be another one. */
  readonly isBegun?: boolean;
}

export interface BreakModalResult {
  readonly timestamp: Date;
  /** Minutes. */
  readonly duration: number;
}

/** Asks when a break of an earlier day was, and how long it took. */
@Component({
  selector: 'oxel-break-modal',
  imports: [DurationFieldComponent, MomentFieldComponent, PauseFormComponent, TranslocoPipe],
  template: `
    <oxel-pause-form [heading]="'break_modal_header_title' | transloco" (back)="closeModal()">
      <oxel-moment-field
        part="date"
        [label]="'break_modal_date_label' | transloco"
        [moment]="timeStampDate()"
        [disabled]="true"
      />
      <oxel-moment-field
        part="time"
        testId="break-modal-datetime"
        [label]="'break_modal_start_time_label' | transloco"
        [moment]="timestamp()"
        [disabled]="isBegun()"
        (momentChange)="timestamp.set($event)"
      />
      <oxel-duration-field
        dataId="break-modal"
        [label]="'break_modal_duration_label' | transloco"
        [minutes]="duration()"
        (minutesChange)="duration.set($event)"
      />
      <oxel-button footer expand="block" data-test-id="break-modal-submit" (buttonClick)="onSubmitBreak()">
        {{ 'break_modal_submit_button_label' | transloco }}
      </oxel-button>
    </oxel-pause-form>
  `,
  styles: `
    oxel-button {
      flex: 1;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BreakModalComponent {
  private readonly modals = inject(ModalController);

  readonly timeStampDate = input.required<Date>();
  readonly breakDuration = input(0);
  readonly isBegun = input(false);

  /**
   * A linked signal can be edited like any other, but starts again from the input when that
   * changes. The date field above shows the input itself, so it stays as it was while the time is
   * edited.
   */
  protected readonly timestamp = linkedSignal(() => this.timeStampDate());
  /**
   * A proposal of 0 minutes, as for a tour without a planned length, becomes 1, while 30 stays 30.
   * The limit holds for the proposal; what the field emits later is taken as it is.
   */
  protected readonly duration = linkedSignal(() => Math.max(1, this.breakDuration()));

  protected onSubmitBreak(): void {
    this.closeModal({ timestamp: this.timestamp(), duration: this.duration() });
  }

  /**
   * Without a result `reportPastBreak` reports nothing, whereas `reportMissingEnd` still ends the
   * break, one minute after its begin.
   */
  protected closeModal(result?: BreakModalResult): void {
    void this.modals.dismiss(result);
  }
}
