import type { DynamicComponentManifest } from '../../engine/hosting/dynamic-component-manifest';

/** Every screen that a workflow can name. */
export const screens: readonly DynamicComponentManifest[] = [
  {
    componentId: 'call-details',
    loadComponent: async () =>
      (await import('../../layout/tasks/call-details.component')).CallDetailsComponent,
  },
  {
    componentId: 'call-list',
    loadComponent: async () =>
      (await import('../../tasks/tour/call-list/call-list.component')).CallListComponent,
  },
  {
    componentId: 'call-process',
    loadComponent: async () =>
      (await import('../../tasks/call/call-process/call-process.component')).CallProcessComponent,
  },
  {
    componentId: 'confirmation',
    loadComponent: async () =>
      (await import('../../layout/tasks/confirmation.component')).ConfirmationComponent,
  },
  {
    componentId: 'container-process',
    loadComponent: async () =>
      (await import('../../tasks/call/container-process/container-process.component'))
        .ContainerProcessComponent,
  },
  {
    componentId: 'tour-process',
    loadComponent: async () =>
      (await import('../../tasks/tour/tour-process/tour-process.component')).TourProcessComponent,
  },
];
