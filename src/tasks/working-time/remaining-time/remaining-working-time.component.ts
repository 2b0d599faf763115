import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  linkedSignal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { addMinutes } from 'date-fns';
import { formatWithLocale } from '../../../core/dates/date-texts';
import { defaultBaseLayout } from '../../../layout/defaults/default-base-layout';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../layout/tasks/layout-task.component';
import { DeviceService } from '../../../platform/device/device.service';
import { busySignal } from '../../../widgets/forms/busy-signal';
import { titleScreen } from '../../../widgets/header/title-screen';
import { RemainingTimeService } from './remaining-time.service';

const defaultRemainingTime = 60;

/** Asks how many more minutes the call will take, for the server to plan with. */
@Component({
  selector: 'oxel-remaining-working-time',
  imports: [TranslocoPipe, UserTaskLayoutComponent],
  templateUrl: './remaining-working-time.component.html',
  styleUrls: ['../../../theme/page.css', './remaining-working-time.component.css'],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RemainingWorkingTimeComponent extends LayoutTaskComponent {
  private readonly remainingTime = inject(RemainingTimeService);

  protected readonly defaultTemplate = defaultBaseLayout;
  protected readonly steps = [5, 15, 60];
  protected readonly isDisconnected = toSignal(inject(DeviceService).disconnected);
  /** Anew for each call: the screen may be kept. */
  protected readonly currentRemainingWorkingTime = linkedSignal({
    source: () => this.currentActivity()?.guid,
    computation: () => defaultRemainingTime,
  });
  protected readonly isSending = busySignal();
  /** From the moment at which the minutes were chosen. */
  protected readonly expectedEndTime = computed(() =>
    formatWithLocale(addMinutes(new Date(), this.currentRemainingWorkingTime()), 'p'),
  );

  constructor() {
    super();
    titleScreen(this.currentActivity, 'remaining_working_time_header_title');
  }

  /** The screen is left when the report is on the device: nothing would tell later that it has failed. */
  protected sendRemainingWorkingTime(): Promise<void> {
    return this.isSending.during(() => this.handleUserTaskFinished({}, () => this.report()));
  }

  private async report(): Promise<void> {
    const parentGuid = this.parentGuid();
    const call = this.remainingTime.getActiveTask(parentGuid);
    if (!call) throw new Error('active task not found');
    const minutes = this.currentRemainingWorkingTime();
    await this.remainingTime.reportRemainingWorkTime(parentGuid, call.Nr, minutes);
  }
}
