import { inject, Injectable } from '@angular/core';
import { secondsBetween } from '../../core/dates/differences';
import { AlertService } from '../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../platform/dialogs/toast-notification.service';
import { FloatingMessageController } from '../../platform/floating/floating-message.controller';
import { DurationFormatter } from '../../platform/format/duration-formatter';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { pageOfDay } from '../../platform/overlays/close-dialogs';
import { TimerService } from '../../platform/timers/timer.service';

export interface RunningPause {
  readonly begin: Date;
  readonly icon: string;
  /** What runs, in the language of the moment. */
  readonly name: () => string;
  /** A translation key: asked when the bar is tapped. */
  readonly question: string;
  /** Whoever shows the bar takes it away, too. */
  readonly end: () => Promise<void>;
}

const shortest = 60;

/** Counts over every screen how long a pause has been running, and ends it on a tap. */
@Injectable({ providedIn: 'root' })
export class PauseBarService {
  private readonly messages = inject(FloatingMessageController);
  private readonly timers = inject(TimerService);
  private readonly localization = inject(LocalizationService);
  private readonly durations = inject(DurationFormatter);
  private readonly alerts = inject(AlertService);
  private readonly toasts = inject(ToastNotificationService);

  /** Gives what takes the bar away. */
  show(pause: RunningPause): () => void {
    const message = this.messages.create(() => this.handleMessageClick(pause));
    const ticks = this.timers.getSecondTimer().subscribe(() =>
      message.update({
        icon: pause.icon,
        text: this.textOf(pause),
        textContent: this.localization.translate('calllist_close_break_hint'),
      }),
    );
    return () => {
      ticks.unsubscribe();
      message.destroy();
    };
  }

  private textOf({ name, begin }: RunningPause): string {
    const since = this.localization.translate('common_since');
    return `${name()} ${since} ${this.durations.formatSeconds(secondsBetween(begin, new Date()))}`;
  }

  /** A very short one is mostly a mistake, but may be meant. */
  private async handleMessageClick({ begin, question, end }: RunningPause): Promise<boolean> {
    if (secondsBetween(begin, new Date()) <= shortest) {
      await this.toasts.showToast('tourprocess_minbreakduration_alert', { color: 'warning' });
    }
    if (await this.alerts.yesNo(question, { cssClass: pageOfDay })) await end();
    return false;
  }
}
