import type { Area } from '../../engine/area';

/** What is on the van, what goes to the customer, what comes back and what it costs. */
export const materialArea: Area = {
  screens: {
    material: async () => (await import('./catalogue/material.component')).MaterialComponent,
    'material-order-list': async () =>
      (await import('./orders/material-order-list.component')).MaterialOrderListComponent,
    'material-stock': async () => (await import('./used/material-stock.component')).MaterialStockComponent,
    packages: async () => (await import('./packages/packages.component')).PackagesComponent,
  },
  drawnScreens: {
    'article-overview': async () =>
      (await import('./article-overview/article-overview.component')).ArticleOverviewComponent,
    checkout: async () => (await import('./checkout/checkout.component')).CheckoutComponent,
    deposit: async () => (await import('./deposit/deposit.component')).DepositComponent,
    'order-return': async () => (await import('./order-return/order-return.component')).OrderReturnComponent,
    'package-list': async () => (await import('./package-list/package-list.component')).PackageListComponent,
  },
  companions: [
    async () => (await import('./records/begun-deliveries.service')).BegunDeliveriesService,
    async () => (await import('./articles/corrected-deliveries.service')).CorrectedDeliveriesService,
    async () => (await import('./orders/last-call')).LastCall,
  ],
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
