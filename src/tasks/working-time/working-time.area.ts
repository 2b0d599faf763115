import type { Area } from '../../engine/area';

/** The hours that the office pays for: work, breaks and absences. */
export const workingTimeArea: Area = {
  operations: {
    'send-timestamp': async () =>
      (await import('../../work/reporting/send-timestamp.service')).SendTimestampService,
    'tour-break': async () => (await import('./breaks/tour-break.service')).TourBreakService,
  },
};
