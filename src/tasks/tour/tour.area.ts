import type { Area } from '../../engine/area';

/** The day's calls and the way through them. */
export const tourArea: Area = {
  screens: {
    'call-list': async () => (await import('./call-list/call-list.component')).CallListComponent,
    scheduler: async () => (await import('./scheduler/scheduler.component')).SchedulerComponent,
    'tour-details': async () => (await import('./tour-details/tour-details.component')).TourDetailsComponent,
    'tour-list': async () => (await import('./tour-list/tour-list.component')).TourListComponent,
    'tour-process': async () => (await import('./tour-process/tour-process.component')).TourProcessComponent,
  },
  companions: [
    async () => (await import('../../work/task-list/left-calls.service')).LeftCallsService,
    async () => (await import('./call-lock/call-lock.service')).CallLockService,
    async () => (await import('./select-tour/select-tour.service')).SelectTourService,
  ],
  operations: {
    'select-tour': async () => (await import('./select-tour/select-tour.service')).SelectTourService,
  },
};
