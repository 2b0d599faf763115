import type { DynamicComponentManifest } from '../../engine/hosting/dynamic-component-manifest';

/** Every screen that a workflow can name. */
export const screens: readonly DynamicComponentManifest[] = [
  {
    componentId: 'call-details',
    loadComponent: async () =>
      (await import('../../layout/tasks/call-details.component')).CallDetailsComponent,
  },
  {
    componentId: 'confirmation',
    loadComponent: async () =>
      (await import('../../layout/tasks/confirmation.component')).ConfirmationComponent,
  },
];
