import { inject, Injectable } from '@angular/core';
import { max, min } from 'date-fns';
import { formatWithLocale } from '../../core/dates/date-texts';
import { todayAtMidnight } from '../../core/dates/times-of-day';
import { DateTimePickerService } from '../../platform/date-time-picker/date-time-picker.service';
import { AlertService } from '../../platform/dialogs/alert.service';
import { LoadingSpinnerService } from '../../platform/dialogs/loading-spinner.service';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { DataService } from '../../sync/data/data.service';

/** Sends the log of a day to the server, and today also what the device holds. */
@Injectable({ providedIn: 'root' })
export class ProblemReport {
  private readonly logFile = inject(FileLogService);
  private readonly dataService = inject(DataService);
  private readonly datePicker = inject(DateTimePickerService);
  private readonly alerts = inject(AlertService);
  private readonly spinner = inject(LoadingSpinnerService);
  private readonly toasts = inject(ToastNotificationService);

  async send(): Promise<void> {
    const day = await this.chooseDay(await this.logFile.getLogFileDays());
    const overlay = await this.spinner.showLoadingSpinner({
      key: 'settings_page_spinner_report_a_problem',
      Day: formatWithLocale(day, 'PPP'),
    });
    const hasArrived = await this.dataService
      .sendProblem(day, await this.logFile.readLogFileForDay(day))
      .finally(() => void overlay.dismiss());
    await (hasArrived
      ? this.toasts.showToast('settings_page_button_reported_problem')
      : this.toasts.showToast('global_connection_error', { color: 'danger' }));
  }

  private async chooseDay(days: readonly Date[]): Promise<Date> {
    if (days.length <= 1) return days[0] ?? new Date();
    await this.alerts.answerTo('settings_page_select_day_report_a_problem');
    return (await this.datePicker.pickDate(min([...days]), max([...days]))) ?? todayAtMidnight();
  }
}
