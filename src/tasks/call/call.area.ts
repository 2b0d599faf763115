import type { Area } from '../../engine/area';

/** One call from the approach to the last report, and what is done for its customer. */
export const callArea: Area = {
  screens: {
    'call-pool': async () => (await import('./call-pool/call-pool.component')).CallPoolComponent,
    'call-pool-process': async () =>
      (await import('./call-pool-process/call-pool-process.component')).CallPoolProcessComponent,
    'call-process': async () => (await import('./call-process/call-process.component')).CallProcessComponent,
    'container-process': async () =>
      (await import('./container-process/container-process.component')).ContainerProcessComponent,
  },
  drawnScreens: {
    'attachment-list': async () =>
      (await import('./attachments/list/attachment-list.component')).AttachmentListComponent,
    'call-appointments': async () =>
      (await import('./appointments/call-appointments.component')).CallAppointmentsComponent,
    'call-service': async () =>
      (await import('./services/booking/call-service.component')).CallServiceComponent,
  },
  operations: {
    'load-call-by-id': async () => (await import('./selection/load-call-by-id.service')).LoadCallByIdService,
    'register-service': async () =>
      (await import('./services/register-service.service')).RegisterServiceService,
    'select-call': async () => (await import('./selection/select-call.service')).SelectCallService,
    'set-call-state': async () => (await import('./state/set-call-state.service')).SetCallStateService,
    // No workflow names it: the engine adds it to the end of a call.
    'settle-call': async () => (await import('./ending/settle-call.service')).SettleCallService,
  },
  companions: [
    async () => (await import('../../work/visits/visits.service')).VisitsService,
    async () => (await import('./selection/loaded-calls.service')).LoadedCallsService,
    async () => (await import('./services/timer/service-timer.service')).ServiceTimerService,
  ],
  answers: {
    AddAttachment: async () => (await import('./attachments/attachment-answers')).AttachmentAnswers,
    MobileRegisterService: async () => (await import('./services/booking-answers')).BookingAnswers,
  },
};
