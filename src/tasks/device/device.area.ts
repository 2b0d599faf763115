import type { Area } from '../../engine/area';

/** What the phone does: navigate, follow the position, open files, synchronise, log out. */
export const deviceArea: Area = {
  drawnScreens: {
    'process-requests': async () =>
      (await import('./process-requests/process-requests.component')).ProcessRequestsComponent,
  },
  operations: {
    'do-logout': async () => (await import('./connection/do-logout.service')).DoLogoutService,
    'force-sync': async () => (await import('./connection/force-sync.service')).ForceSyncService,
    'launch-navigation': async () =>
      (await import('./phone/launch-navigation.service')).LaunchNavigationService,
    'tracking-start': async () => (await import('./phone/tracking-start.service')).TrackingStartService,
    'tracking-stop': async () => (await import('./phone/tracking-stop.service')).TrackingStopService,
    'write-show-file': async () => (await import('./phone/write-show-file.service')).WriteShowFileService,
  },
};
