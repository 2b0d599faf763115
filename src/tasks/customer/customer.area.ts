import type { Area } from '../../engine/area';

/** Who the calls are for, what stands there, and what was done before. */
export const customerArea: Area = {
  operations: {
    'get-customer-by-call': async () =>
      (await import('./selection/get-customer-by-call.service')).GetCustomerByCallService,
  },
};
