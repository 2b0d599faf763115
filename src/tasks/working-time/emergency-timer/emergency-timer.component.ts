import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { UserTaskBaseComponent } from '../../../engine/hosting/user-task-base.component';
import { titleScreen } from '../../../widgets/header/title-screen';
import { EmergencyTimerService } from './emergency-timer.service';

/** What a workflow may say of the emergency timer. */
interface EmergencyTimerConfig {
  readonly defaultDurationMinutes?: number;
  readonly maxDurationMinutes?: number;
  /** 0 sends the alarm at once. */
  readonly showExpirationWarningSecondsBefore?: number;
  readonly timerSteps?: readonly { readonly timerStep: number }[];
}

/** Shows how the timer is set, and calls for help at once. */
@Component({
  selector: 'oxel-emergency-timer',
  imports: [TranslocoPipe],
  template: `
    <oxel-content [contentPadding]="{ paddingTop: '0' }">
      <dl>
        @for (fact of facts(); track fact.name) {
          <div>
            <dt>{{ fact.name }}</dt>
            @for (value of fact.values; track $index) {
              <dd>{{ value }}</dd>
            }
          </div>
        }
      </dl>
    </oxel-content>
    <oxel-footer edge="none">
      <oxel-button-group>
        <oxel-button
          expand="block"
          color="danger"
          data-test-id="emergencyTimerImmediateAlarm"
          (buttonClick)="sendImmediateAlarm()"
        >
          {{ 'emergency_timer_immediate_alarm_button' | transloco }}
        </oxel-button>
      </oxel-button-group>
    </oxel-footer>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
      background: var(--look-paper);
    }

    dl {
      margin: 0;
    }

    div {
      display: grid;
      grid-template-columns: 1fr auto;
      gap: var(--size-S) var(--size-L);
      padding: var(--size-L) 0;
      border-bottom: 1px solid var(--look-line);
    }

    dd {
      grid-column: 2;
      margin: 0;
      font-weight: var(--look-weight-strong);
      text-align: end;
    }

    /* To be hit without looking. */
    oxel-button {
      --oxel-button-min-height: 88px;

      flex: 1;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmergencyTimerComponent extends UserTaskBaseComponent<EmergencyTimerConfig> {
  private readonly emergency = inject(EmergencyTimerService);

  private readonly secondsOfWarning = computed(() =>
    Number(this.configs()?.showExpirationWarningSecondsBefore ?? 0),
  );

  protected readonly facts = computed(() => {
    const { defaultDurationMinutes = 0, maxDurationMinutes = 0, timerSteps = [] } = this.configs() ?? {};
    return [
      { name: 'Default duration', values: [defaultDurationMinutes] },
      { name: 'Max duration', values: [maxDurationMinutes] },
      { name: 'Warn seconds before expiration', values: [this.secondsOfWarning()] },
      { name: 'Timer steps', values: timerSteps.map(({ timerStep }) => timerStep) },
    ];
  });

  constructor() {
    super();
    titleScreen(this.currentActivity, 'emergency_timer_header_title');
  }

  protected sendImmediateAlarm(): void {
    void this.emergency.sendEmergencyWithExpirationWarning(this.secondsOfWarning());
  }
}
