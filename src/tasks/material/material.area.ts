import type { Area } from '../../engine/area';

/** What is on the van, what goes to the customer, what comes back and what it costs. */
export const materialArea: Area = {
  screens: {
    material: async () => (await import('./catalogue/material.component')).MaterialComponent,
    'material-order-list': async () =>
      (await import('./orders/material-order-list.component')).MaterialOrderListComponent,
    'material-stock': async () => (await import('./used/material-stock.component')).MaterialStockComponent,
  },
  answers: {
    MobileMaterialBooking: async () => (await import('./service/material-answers')).MaterialAnswers,
    MobileMaterialOrder: async () => (await import('./service/material-answers')).MaterialAnswers,
  },
  operations: {
    'material-booking': async () =>
      (await import('./booking/material-booking.service')).MaterialBookingService,
    'material-order': async () => (await import('./booking/material-order.service')).MaterialOrderService,
    'set-load-status': async () =>
      (await import('./load-status/set-load-status.service')).SetLoadStatusService,
  },
};
