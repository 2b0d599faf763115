import type { TourData } from '../../core/entities/entity-types';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { DateTimePickerService } from '../../platform/date-time-picker/date-time-picker.service';
import { AlertService } from '../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { SetActive } from '../../state/entities/entities.actions';
import { RequestQueue } from '../../sync/queue/request-queue';
import { PauseModalsService } from './pause-modals.service';

/** The status holds several flags at once. */
export type TourFields = Partial<Omit<TourData, 'Status'>> & { readonly Status?: number };

export const noon = new Date(2024, 2, 5, 12);

/** A technician at work on tour 7, at noon; what he is asked is answered here. */
export class PauseTrial extends TaskTrial {
  readonly alerts: Readonly<Record<'yesNo' | 'prompt' | 'alert', ReturnType<typeof vi.fn>>>;
  readonly modals: Readonly<Record<'ask' | 'closeAll', ReturnType<typeof vi.fn>>>;
  readonly toasts: ReturnType<typeof vi.fn>;
  readonly pickTime: ReturnType<typeof vi.fn>;

  constructor(tour: TourFields = {}) {
    const alerts = { yesNo: vi.fn(async () => true), prompt: vi.fn(), alert: vi.fn() };
    const modals = { ask: vi.fn(), closeAll: vi.fn() };
    const showToast = vi.fn();
    const pickDateTime = vi.fn();
    super(
      { provide: AlertService, useValue: alerts },
      { provide: PauseModalsService, useValue: modals },
      { provide: ToastNotificationService, useValue: { showToast } },
      { provide: DateTimePickerService, useValue: { pickDateTime } },
      { provide: RequestQueue, useValue: { toArray: () => [] } },
    );
    this.alerts = alerts;
    this.modals = modals;
    this.toasts = showToast;
    this.pickTime = pickDateTime;
    this.hold('Engineer', { Nr: 5, Id: 'R17' });
    this.hold('TourData', { Nr: 7, Date: new Date(2024, 2, 5), Status: 16, DayTrip: 1, ...tour } as TourData);
    this.reach();
    this.engine.store.dispatch(new SetActive('TourData', 7));
  }

  /** What stands in the bar over every screen; null without one. */
  get bar(): string | null {
    const bar = document.querySelector<HTMLElement & { text?: string }>('oxel-floating-message');
    return bar && (bar.text ?? '');
  }

  /** Answers the bar's question with yes. */
  async endByBar(): Promise<void> {
    const reports = this.sent.length;
    document.querySelector('oxel-floating-message')!.dispatchEvent(new CustomEvent('floatingMessageClick'));
    await vi.waitFor(() => expect(this.sent.length).toBeGreaterThan(reports));
  }
}

export function stopClockAt(time: Date): void {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: time });
}

export function minutesLater(minutes: number): void {
  vi.setSystemTime(Date.now() + minutes * 60_000);
  vi.advanceTimersByTime(1000);
}
