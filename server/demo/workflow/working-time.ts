import { end, menuEntry, screen, service, type Step } from './steps';
import type { Wording } from './wording';

/** Side lines of the day: a break from any screen, and the call for help. */
export function pausesAndEmergencies(say: Wording): Readonly<Record<string, Step>> {
  const emergency = say('Emergency', 'Notfall');
  return {
    Start_Break: menuEntry(say('Break', 'Pause'), 1, 'Task_Break'),
    Task_Break: service(
      'tour-break',
      { allowIntraDayAbsence: true, allowBreak: true, allowGeneralAbsence: true, allowTrafficJam: true },
      'End_Break',
    ),
    End_Break: end(),

    // Its screen never finishes: it is left by the side menu.
    Start_Emergency: menuEntry(emergency, 0, 'Task_Emergency'),
    Task_Emergency: screen(
      {
        name: emergency,
        impl: 'emergency-timer',
        configs: {
          defaultDurationMinutes: 30,
          maxDurationMinutes: 120,
          showExpirationWarningSecondsBefore: 15,
          timerSteps: [{ timerStep: 5 }, { timerStep: 15 }, { timerStep: 30 }],
        },
      },
      'End_Emergency',
    ),
    End_Emergency: end(),
  };
}

/** A side line of the call: how much longer will it take? */
export function remainingTime(say: Wording): Readonly<Record<string, Step>> {
  const name = say('Remaining time', 'Restarbeitszeit');
  return {
    Start_RemainingTime: menuEntry(name, 2, 'Task_RemainingTime'),
    Task_RemainingTime: screen({ name, impl: 'remaining-working-time' }, 'End_RemainingTime'),
    End_RemainingTime: end(),
  };
}
