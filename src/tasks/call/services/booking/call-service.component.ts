import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  inject,
  untracked,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { addSeconds } from 'date-fns';
import { map, switchMap } from 'rxjs';
import { unsetDate } from '../../../../core/dates/date-tests';
import { readDate } from '../../../../core/dates/server-dates';
import { EnumServiceReportingType } from '../../../../core/entities/enums/calls/enum-service-reporting-type';
import { sortBy } from '../../../../core/utility/records/lists';
import { UserTaskLayoutComponent } from '../../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../../layout/tasks/layout-task.component';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { LocalizationService } from '../../../../platform/localisation/localization.service';
import { ModalController } from '../../../../platform/overlays/modal-controller';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import { RecordNumbers } from '../../../../sync/data/record-numbers';
import { VirtualListComponent } from '../../../../widgets/virtual-list/virtual-list.component';
import {
  type BookedService,
  getServiceHeader,
  isBooked,
  isRegistered,
  isReportedByAmount,
  toBookedServices,
  withoutGroup,
} from '../bookings/booked-service';
import { arrivalAt } from '../bookings/planned-durations';
import { UnsentBookingsService } from '../bookings/unsent-bookings.service';
import type { ServiceCatalogConfig } from '../catalog/service-catalog-modal.service';
import { openServiceDetails } from '../details/open-service-details';
import type { ServiceDurationResult } from '../duration/service-duration-result';
import { ServiceDurationService } from '../duration/service-duration.service';
import { ServiceRowComponent } from '../service-row.component';
import { ServiceTimerService } from '../timer/service-timer.service';
import { DateTimeToTimeOfDayPipe } from './date-time-to-time-of-day.pipe';
import { FormatSecondsPipe } from './format-seconds.pipe';

interface CallServiceConfig extends ServiceCatalogConfig {
  readonly allowServiceEditing?: boolean;
}

/** What is booked here stands where the server's number will put it: no row moves under the finger. */
const latestLast = (a: BookedService, b: BookedService): number =>
  Math.min(0, b.SCService2Call.NR) - Math.min(0, a.SCService2Call.NR);
const reportingTypes = EnumServiceReportingType;

/** Books services on the call. What is entered stays on the device until the workflow registers it. */
@Component({
  selector: 'oxel-call-service',
  imports: [
    DateTimeToTimeOfDayPipe,
    FormatSecondsPipe,
    ServiceRowComponent,
    TranslocoPipe,
    UserTaskLayoutComponent,
    VirtualListComponent,
  ],
  templateUrl: './call-service.component.html',
  styleUrl: './call-service.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallServiceComponent extends LayoutTaskComponent {
  private readonly entityData = inject(EntityDataService);
  private readonly bookings = inject(UnsentBookingsService);
  private readonly numbers = inject(RecordNumbers);
  private readonly serviceTimerService = inject(ServiceTimerService);
  private readonly alertService = inject(AlertService);
  private readonly modals = inject(ModalController);
  private readonly durations = inject(ServiceDurationService);
  private readonly localization = inject(LocalizationService);

  protected readonly reportingTypes = reportingTypes;
  protected readonly getServiceHeader = getServiceHeader;
  protected readonly isReportedByAmount = isReportedByAmount;

  protected readonly userTaskConfig = computed((): CallServiceConfig => this.configs() ?? {});
  protected readonly items$ = toObservable(this.parentGuid).pipe(
    switchMap((parentGuid) => this.entityData.selectEntityGroupsByContext({ parentGuid }, 'SCService2Call')),
    map((groups) => sortBy(toBookedServices(groups, this.noGroup()).filter(isBooked), latestLast)),
  );
  private readonly items = toSignal(this.items$, { initialValue: [] });
  protected readonly fixedBookings = computed(() =>
    this.items().some(({ SCService2Call }) => isRegistered(SCService2Call)),
  );
  protected readonly serviceTimerService2CallNr = computed(
    () => this.serviceTimerService.getActiveServiceTimer(this.items())?.SCService2Call.NR,
  );
  protected readonly isTimerRunning = computed(() => this.serviceTimerService2CallNr() !== undefined);
  protected readonly isReadOnly = computed(
    () => !!this.oxelActivity()?.readOnly || !this.userTaskConfig().allowServiceEditing,
  );
  protected readonly context = computed(() => {
    const context = this.layoutContext();
    return context && { ...context, readonly: context.readonly || this.isTimerRunning() };
  });

  constructor() {
    super();
    effect(() => {
      const isPreset = this.configs() && !this.userTaskConfig().allowServiceEditing;
      // Also when the workflow comes to the step again: a screen may be kept for it.
      if (isPreset && this.currentActivity()) untracked(() => this.setPlannedDurations());
    });
  }

  protected shownAmount(booking: BookedService['SCService2Call']): number {
    return this.isReadOnly() ? (booking.ActualAmount ?? 0) : this.bookings.amountOf(booking);
  }

  /**
   * Also where amounts and times may not be changed. The server isn't told when something is removed that it has
   * registered.
   */
  protected readonly useDeleteSlidingFn = ({ SCService2Call }: BookedService): boolean =>
    !!this.userTaskConfig().allowDeleteService &&
    !this.oxelActivity()?.readOnly &&
    !this.isTimerRunning() &&
    !isRegistered(SCService2Call);

  protected readonly handleDeleteClick = ({ SCService2Call }: BookedService): Promise<void> =>
    this.updateService2CallAmount(SCService2Call.NR, 0);

  protected readonly trackByFn = (_index: number, { SCService2Call }: BookedService): number =>
    this.numbers.lasting('SCService2Call', SCService2Call.NR);

  /** The record of a removed booking stays: the server may know it. */
  protected async updateService2CallAmount(bookingNr: number, amount: number): Promise<void> {
    if (amount > 0) {
      this.bookings.change(bookingNr, { PlannedAmount: amount });
    } else if (await this.alertService.yesNo('service_list_delete_booking_confirm')) {
      this.bookings.empty(bookingNr);
    }
  }

  protected showServiceInfo({ SCService, SCServiceGroup }: BookedService): Promise<void> {
    return openServiceDetails(this.modals, SCService, SCServiceGroup.Name);
  }

  protected async openEditModal(): Promise<void> {
    const { ServiceCatalogModalComponent } = await import('../catalog/service-catalog-modal.component');
    const modal = await this.modals.create({
      component: ServiceCatalogModalComponent,
      componentProps: { userTaskConfig: this.userTaskConfig(), processGuid: this.parentGuid() },
    });
    await modal.present();
  }

  protected async durationInfoClicked(event: Event, booked: BookedService): Promise<void> {
    if (this.isReadOnly() || this.isTimerRunning()) return;
    const task = this.getActiveTask();
    if (!task) return;
    const { SCService2Call: booking, SCService: service } = booked;
    const data = await this.durations.ask(
      {
        reportDurationConfig: service.ReportDurationConfig,
        taskArrivalTime: arrivalAt(task) ?? new Date(),
        inputDuration: booking.DurationSeconds ?? 0,
        startTimeValue: booking.Start ?? unsetDate,
      },
      event,
    );
    if (data) this.takeDuration(data, booked);
  }

  private takeDuration(
    { ReportDurationConfig, DurationInSeconds = 0, StartDateTime = '' }: ServiceDurationResult,
    { SCService2Call, SCService }: BookedService,
  ): void {
    const update = (start?: Date, stop?: Date) =>
      this.serviceTimerService.updateServiceToCallDuration(SCService2Call.NR, DurationInSeconds, start, stop);
    switch (ReportDurationConfig) {
      case reportingTypes.enumservicereportingtype_fix_duration:
        return update();
      case reportingTypes.enumservicereportingtype_start_duration: {
        const start = readDate(StartDateTime);
        return update(start, addSeconds(start, DurationInSeconds));
      }
      case reportingTypes.enumservicereportingtype_time_recording:
        return this.serviceTimerService.startServiceTimer(SCService2Call, SCService);
    }
  }

  private setPlannedDurations(): void {
    const task = this.getActiveTask();
    if (!task) return;
    const groups = this.entityData.getEntityGroupsByContext(
      { parentGuid: this.parentGuid() },
      'SCService2Call',
    );
    for (const booked of toBookedServices(groups, this.noGroup())) this.bookings.plan(booked, task);
  }

  private getActiveTask() {
    return this.entityData.getActive({ parentGuid: this.parentGuid() }, 'Task');
  }

  private noGroup() {
    return withoutGroup(this.localization.translate('service_list_no_group_label'));
  }
}
