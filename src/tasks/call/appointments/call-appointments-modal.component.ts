/*
 * Shows a form with a span of time, asks the server for proposals within it and confirms the one
 * that is selected. The call is found by parentGuid, and its range supplies the form's first
 * values and limits. A query fills the list and clears the selection; a confirmation needs a
 * selection and closes the dialog only if the server accepts. A counter shared by querying and
 * closing makes answers that have been overtaken go unnoticed.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  signal,
} from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslocoPipe } from '@jsverse/transloco';
import { formatWithLocale } from '../../../core/dates/date-texts';
import { toLocalIsoSeconds } from '../../../core/dates/iso-texts';
import { readDate } from '../../../core/dates/server-dates';
import { sortBy } from '../../../core/utility/records/lists';
import { LoadingSpinnerService } from '../../../platform/dialogs/loading-spinner.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import type { FooterButton } from '../../../widgets/footer/footer-button';
import { UserTaskFooterComponent } from '../../../widgets/footer/user-task-footer.component';
import { busySignal } from '../../../widgets/forms/busy-signal';
import { ButtonWithSpinnerComponent } from '../../../widgets/forms/button-with-spinner.component';
import { FormatDateTimePipe } from '../../../widgets/forms/format-date-time.pipe';
import { InputDatetimeComponent } from '../../../widgets/forms/input-datetime.component';
import { VirtualListComponent } from '../../../widgets/virtual-list/virtual-list.component';
import { appointmentRange } from './appointment-range';
import { AppointmentsModalService } from './appointments-modal.service';
import { type Appointment, AppointmentsService } from './appointments.service';

/**
 * Each flag brings its own button; with neither there is nothing to confirm with.
 */
interface AppointmentConfigs {
  readonly confirmExactly?: boolean;
  readonly confirm?: boolean;
}

/** Lists what the server proposes for the days asked for, and confirms one of it. */
@Component({
  selector: 'oxel-call-appointments-modal',
  imports: [
    ButtonWithSpinnerComponent,
    FormatDateTimePipe,
    InputDatetimeComponent,
    IonHeader,
    IonToolbar,
    ReactiveFormsModule,
    TranslocoPipe,
    UserTaskFooterComponent,
    VirtualListComponent,
  ],
  templateUrl: './call-appointments-modal.component.html',
  styleUrl: './call-appointments-modal.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallAppointmentsModalComponent {
  private readonly appointmentsService = inject(AppointmentsService);
  private readonly appointmentsModalService = inject(AppointmentsModalService);
  private readonly spinners = inject(LoadingSpinnerService);
  private readonly modals = inject(ModalController);

  readonly configs = input<AppointmentConfigs>({});
  readonly parentGuid = input('');

  protected readonly range = computed(() =>
    appointmentRange(this.appointmentsModalService.getActiveCall(this.parentGuid())),
  );
  /**
   * The limits are written in the same local text form as the values of the form.
   */
  protected readonly min = computed(() => toLocalIsoSeconds(this.range().min));
  protected readonly max = computed(() => toLocalIsoSeconds(this.range().max));
  /**
   * A range that is worked out anew, as for another parentGuid, makes a new form, and what was
   * entered in the old one is gone.
   */
  protected readonly appointmentsForm = computed(() => {
    const { from, to } = this.range();
    // With nonNullable the values are typed as plain strings, which can go to readDate without a
    // check for null.
    const options = { nonNullable: true as const, validators: Validators.required };
    return new FormGroup({
      from: new FormControl(toLocalIsoSeconds(from), options),
      to: new FormControl(toLocalIsoSeconds(to), options),
    });
  });

  /** Null before the first answer. */
  protected readonly appointments = signal<readonly Appointment[] | null>(null);
  /**
   * The list gets an empty array before the first answer, while the signal itself keeps null apart
   * from an answer without proposals. toObservable needs an injection context, which a field
   * initialiser has.
   */
  protected readonly appointments$ = toObservable(computed(() => this.appointments() ?? []));
  protected readonly isBusy = signal(false);
  protected readonly selected = signal<Appointment | null>(null);
  /** The newest question: an answer to an older one comes too late. */
  private query = 0;
  private readonly isConfirming = busySignal();

  /** One of two is outlined, the last one leads on. */
  protected readonly buttons = computed((): readonly FooterButton[] => {
    // With both flags the exact button is outlined and the other comes last. With confirmExactly
    // alone that button is the last one, and so it is solid.
    const { confirmExactly, confirm } = this.configs();
    return [
      ...(confirmExactly
        ? [
            {
              id: 'confirm_exactly',
              label: 'call_appointments_confirm_exactly_button',
              fill: confirm ? 'outline' : 'solid',
            },
          ]
        : []),
      ...(confirm ? [{ id: 'confirm', label: 'call_appointments_confirm_button' }] : []),
    ];
  });

  /**
   * Gives the day's text for the first entry of each day and null for those that follow on the
   * same day. Three entries on Monday, Monday and Tuesday give a text, null and a text. This
   * relies on the list being sorted by date; otherwise a day would turn up more than once.
   */
  protected readonly getDay = (
    { Date: day }: Appointment,
    index: number,
    all: readonly Appointment[],
  ): string | null => {
    // The texts are compared because two Date objects for the same day are never equal by ===.
    const text = longDate(day);
    return index > 0 && longDate(all[index - 1].Date) === text ? null : text;
  };

  protected async queryAppointments(): Promise<void> {
    const { from, to } = this.appointmentsForm().getRawValue();
    const callNr = this.appointmentsModalService.getActiveCallNr(this.parentGuid());
    if (callNr === undefined) return;
    // If a second query starts while the first is under way, the counter goes from 1 to 2. The
    // first answer then finds 1 against 2 and is dropped.
    const query = ++this.query;
    // The selected entry belongs to the list that is about to be replaced, and must not be
    // confirmed from there.
    this.selected.set(null);
    this.isBusy.set(true);
    const response = await this.appointmentsService.getAppointments(callNr, readDate(from), readDate(to));
    // This has to come before isBusy is cleared, since a newer query may still be running and will
    // clear it itself.
    if (query !== this.query) return;
    this.isBusy.set(false);
    // No answer becomes an empty list, so the signal is no longer null after a failed query
    // either. The list is set before the alert, which would otherwise hold it back.
    this.appointments.set(sortBy(response?.Appointments ?? [], 'Date', 'Time'));
    await this.appointmentsModalService.handleGetAppointmentsResponse(response);
  }

  /**
   * Both buttons end up here, and the id tells whether the very time of the proposal is wanted.
   * Without a selection or an active call nothing is sent.
   */
  protected async handleConfirmClick({ id }: FooterButton): Promise<void> {
    const appointment = this.selected();
    const callNr = this.appointmentsModalService.getActiveCallNr(this.parentGuid());
    if (!appointment || callNr === undefined) return;
    await this.isConfirming.during(async () => {
      const overlay = await this.spinners.showLoadingSpinner('call_appointments_confirming');
      const isExact = id === 'confirm_exactly';
      const response = await this.appointmentsService.confirmAppointment(callNr, appointment, isExact);
      // The spinner goes before the result is told, so that it doesn't stay up while the alert
      // waits for the user.
      await overlay.dismiss();
      // After a refusal or a missing answer the dialog stays open with its selection, and the user
      // can try again or choose another entry.
      if (await this.appointmentsModalService.handleCallConfirmResponse(response)) this.closeModal();
    });
  }

  protected closeModal(): void {
    // Counting up makes a query that is still under way look outdated, so its answer raises no
    // alert once the dialog is closed.
    this.query++;
    void this.modals.dismiss();
  }
}

/**
 * The text holds the day without the time, so entries at different hours of one day compare as
 * equal. A missing date gives the empty text.
 */
function longDate(date: Date | undefined): string {
  return date ? formatWithLocale(date, 'PPPP') : '';
}
