import type { ServiceTaskManifest } from '../../engine/service-tasks/service-task-manifest';

/** Every operation that a workflow can name. */
export const serviceTasks: readonly ServiceTaskManifest[] = [
  {
    impl: 'complex-condition',
    loadService: async () =>
      (await import('../../tasks/service/workflow/complex-condition.service')).ComplexConditionService,
  },
  {
    impl: 'confirm-notification',
    loadService: async () =>
      (await import('../../tasks/service/workflow/confirm-notification.service')).ConfirmNotificationService,
  },
  {
    impl: 'do-logout',
    loadService: async () =>
      (await import('../../tasks/service/connection/do-logout.service')).DoLogoutService,
  },
  {
    impl: 'force-sync',
    loadService: async () =>
      (await import('../../tasks/service/connection/force-sync.service')).ForceSyncService,
  },
  {
    impl: 'get-customer-by-call',
    loadService: async () =>
      (await import('../../tasks/service/calls/get-customer-by-call.service')).GetCustomerByCallService,
  },
  {
    impl: 'global-overlay',
    loadService: async () =>
      (await import('../../tasks/service/workflow/global-overlay.service')).GlobalOverlayService,
  },
  {
    impl: 'launch-navigation',
    loadService: async () =>
      (await import('../../tasks/service/device/launch-navigation.service')).LaunchNavigationService,
  },
  {
    impl: 'load-call-by-id',
    loadService: async () =>
      (await import('../../tasks/service/calls/load-call-by-id.service')).LoadCallByIdService,
  },
  {
    impl: 'lock-previous-steps',
    loadService: async () =>
      (await import('../../tasks/service/workflow/lock-previous-steps.service')).LockPreviousStepsService,
  },
  {
    impl: 'material-booking',
    loadService: async () =>
      (await import('../../tasks/service/booking/material-booking.service')).MaterialBookingService,
  },
  {
    impl: 'material-order',
    loadService: async () =>
      (await import('../../tasks/service/booking/material-order.service')).MaterialOrderService,
  },
  {
    impl: 'needs-report',
    loadService: async () =>
      (await import('../../tasks/service/booking/needs-report.service')).NeedsReportService,
  },
  {
    impl: 'register-service',
    loadService: async () =>
      (await import('../../tasks/service/booking/register-service.service')).RegisterServiceService,
  },
  {
    impl: 'select-call',
    loadService: async () =>
      (await import('../../tasks/service/calls/select-call.service')).SelectCallService,
  },
  {
    impl: 'select-tour',
    loadService: async () => (await import('../../tasks/service/tour/select-tour.service')).SelectTourService,
  },
  {
    impl: 'send-data',
    loadService: async () => (await import('../../tasks/service/workflow/send-data.service')).SendDataService,
  },
  {
    impl: 'send-report-data',
    loadService: async () =>
      (await import('../../tasks/service/booking/send-report-data.service')).SendReportDataService,
  },
  {
    impl: 'send-timestamp',
    loadService: async () =>
      (await import('../../tasks/service/tour/send-timestamp.service')).SendTimestampService,
  },
  {
    impl: 'set-call-state',
    loadService: async () =>
      (await import('../../tasks/service/calls/set-call-state.service')).SetCallStateService,
  },
  {
    impl: 'set-load-status',
    loadService: async () =>
      (await import('../../tasks/service/calls/set-load-status.service')).SetLoadStatusService,
  },
  {
    impl: 'third-party-system',
    loadService: async () =>
      (await import('../../tasks/service/external-system/third-party-system.service'))
        .ThirdPartySystemService,
  },
  {
    impl: 'tour-break',
    loadService: async () => (await import('../../tasks/service/tour/tour-break.service')).TourBreakService,
  },
  {
    impl: 'tracking-start',
    loadService: async () =>
      (await import('../../tasks/service/device/tracking-start.service')).TrackingStartService,
  },
  {
    impl: 'tracking-stop',
    loadService: async () =>
      (await import('../../tasks/service/device/tracking-stop.service')).TrackingStopService,
  },
  {
    impl: 'write-show-file',
    loadService: async () =>
      (await import('../../tasks/service/device/write-show-file.service')).WriteShowFileService,
  },
];
