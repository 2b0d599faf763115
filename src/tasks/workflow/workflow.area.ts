import type { Area } from '../../engine/area';

/** Operations on the workflow itself and on other systems. */
export const workflowArea: Area = {
  operations: {
    'complex-condition': async () =>
      (await import('./steps/complex-condition.service')).ComplexConditionService,
    'confirm-notification': async () =>
      (await import('./steps/confirm-notification.service')).ConfirmNotificationService,
    'global-overlay': async () => (await import('./steps/global-overlay.service')).GlobalOverlayService,
    'lock-previous-steps': async () =>
      (await import('./steps/lock-previous-steps.service')).LockPreviousStepsService,
    'send-data': async () => (await import('./steps/send-data.service')).SendDataService,
    'third-party-system': async () =>
      (await import('./external-system/third-party-system.service')).ThirdPartySystemService,
  },
};
