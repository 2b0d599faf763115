/*
 * Reads the queue status and the time of the last sync from the store and derives count, colour,
 * running state and text from them. A tap starts a sync through the request service; its outcome
 * comes back through the store, not through the service's answer. A failure is told in a toast.
 */
import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import { filter, firstValueFrom, skip } from 'rxjs';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { DateFormatter } from '../../platform/format/date-formatter';
import { selectApp, selectQueueStatus } from '../../state/app/app.selectors';
import { RequestService } from '../../sync/queue/request.service';

/** Tells how much work waits for the server and when the last records came; a tap asks for them now. */
@Component({
  selector: 'oxel-request-queue-counter',
  imports: [IonSpinner, TranslocoPipe],
  templateUrl: './request-queue-counter.component.html',
  styleUrl: './request-queue-counter.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RequestQueueCounterComponent {
  private readonly store = inject(Store);
  private readonly request = inject(RequestService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly dateFormatter = inject(DateFormatter);
  private readonly status = this.store.selectSignal(selectQueueStatus);
  private readonly lastSync = this.store.selectSignal(selectApp.lastMobileDataSync);

  protected readonly requestCounter = computed(() => this.status().requests.length);
  /**
   * A failure outweighs the count: one waiting request is 'success', but 'danger' once the latest
   * attempt has failed.
   */
  protected readonly requestColor = computed(() =>
    this.status().latestRequestStatus === 'fail' ? 'danger' : this.getRequestColor(this.requestCounter()),
  );
  protected readonly isRunning = computed(() => this.status().latestRequestStatus === 'proceed');
  protected readonly lastSyncText = computed(() => this.describe(this.lastSync()));

  /** Without network the attempt is over before anyone has seen it. */
  async triggerSync(): Promise<void> {
    // Listening starts here, before the sync, because the status may already have run through
    // 'proceed' to its end when forceSync resolves. The store gives its present status on
    // subscribing; skip(1) drops it, or an old 'fail' or 'idle' would pass for the result.
    const end = firstValueFrom(
      this.store.select(selectQueueStatus).pipe(
        skip(1),
        filter(({ latestRequestStatus }) => latestRequestStatus !== 'proceed'),
      ),
    );
    await this.request.forceSync();
    // Settles only if the status changes after the tap to something other than 'proceed'.
    const { latestRequestStatus } = await end;
    if (latestRequestStatus === 'fail')
      await this.toasts.showToast('global_text_request_failed', { color: 'warning' });
  }

  /**
   * 0 is 'light', 1 and 2 are 'success', 3 to 5 'warning', and from 6 on it is 'danger'.
   */
  getRequestColor(count: number): string {
    if (count === 0) return 'light';
    if (count <= 2) return 'success';
    return count <= 5 ? 'warning' : 'danger';
  }

  /**
   * Empty as long as no sync has been recorded.
   */
  private describe(date: Date | undefined): string {
    if (!date) return '';
    return `${this.dateFormatter.formatDateShort(date)} - ${this.dateFormatter.formatTime(date)}`;
  }
}
