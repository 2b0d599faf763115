import type { Area } from '../engine/area';

/** The screens that show nothing but their layout. */
export const layoutArea: Area = {
  drawnScreens: {
    'call-details': async () => (await import('./tasks/call-details.component')).CallDetailsComponent,
    confirmation: async () => (await import('./tasks/confirmation.component')).ConfirmationComponent,
  },
};
