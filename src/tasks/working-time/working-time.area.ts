/*
 * Maps the names of screens, operations and answers to functions that import the class behind
 * them. The imports stand inside the functions, so reading this table loads none of those modules;
 * each is asked for when its function is called. The tour break is both an operation and a
 * companion, and both entries yield the same class.
 */
import type { Area } from '../../engine/area';

/** The hours that the office pays for: work, breaks and absences. */
export const workingTimeArea: Area = {
  screens: {
    'emergency-timer': async () =>
      (await import('./emergency-timer/emergency-timer.component')).EmergencyTimerComponent,
    'remaining-working-time': async () =>
      (await import('./remaining-time/remaining-working-time.component')).RemainingWorkingTimeComponent,
    'worker-journal': async () =>
      (await import('./journal/screen/worker-journal.component')).WorkerJournalComponent,
  },
  operations: {
    'send-timestamp': async () =>
      (await import('../../work/reporting/send-timestamp.service')).SendTimestampService,
    'tour-break': async () => (await import('../../work/pauses/breaks/tour-break.service')).TourBreakService,
  },
  answers: {
    Break: async () => (await import('./interruptions/short-absence-answers')).ShortAbsenceAnswers,
  },
  companions: [
    async () => (await import('../../work/pauses/interruptions/short-absence.service')).ShortAbsenceService,
    async () => (await import('../../work/pauses/breaks/tour-break.service')).TourBreakService,
  ],
};
