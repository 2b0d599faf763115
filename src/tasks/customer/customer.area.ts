import type { Area } from '../../engine/area';

/** Who the calls are for, what stands there, and what was done before. */
export const customerArea: Area = {
  screens: {
    'call-create': async () => (await import('./new-call/call-create.component')).CallCreateComponent,
    'customer-base-process': async () =>
      (await import('./customer-base-process/customer-base-process.component')).CustomerBaseProcessComponent,
    'customer-list': async () => (await import('./list/customer-list.component')).CustomerListComponent,
  },
  drawnScreens: {
    'customer-call-history': async () =>
      (await import('./history/customer-call-history.component')).CustomerCallHistoryComponent,
    'customer-details': async () =>
      (await import('./details/customer-details.component')).CustomerDetailsComponent,
    'object-tree': async () => (await import('./equipment/object-tree.component')).ObjectTreeComponent,
  },
  operations: {
    'get-customer-by-call': async () =>
      (await import('./selection/get-customer-by-call.service')).GetCustomerByCallService,
  },
};
