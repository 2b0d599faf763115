import { EnumTaskStatus } from '../../src/core/entities/enums/calls/enum-task-status';
import { WebServiceResultCode } from '../../src/sync/messages/web-service-result-code';
import { done, type WebService } from './web-service';

/** Where a package is, as the server's own lists have it. */
const status = { onTruck: 1, atCustomer: 2 };

/** What was loaded at a depot, whose stop is over then, or handed over to a customer. */
export const setLoadStatus: WebService<'MobileSetLoadStatus'> = (message, { world: { records } }) => {
  const { ActualLocation, DepotCallNr, Deliveries = [] } = message;
  const isAtDepot = ActualLocation === 'on_delivery_truck_id';
  const calls = [...(isAtDepot ? [DepotCallNr] : []), ...(Deliveries ?? []).map(({ Nr }) => Nr)];
  if (calls.some((nr) => !records.find('Task', nr))) return WebServiceResultCode.AuftragNichtGefunden;

  const codes = new Set(
    (Deliveries ?? []).flatMap(({ Packages }) => (Packages ?? []).map(({ Identcode }) => Identcode)),
  );
  for (const { NR, IdentCode } of records.all('PurchasePackage')) {
    if (codes.has(IdentCode ?? ''))
      records.change('PurchasePackage', NR, { Status: isAtDepot ? status.onTruck : status.atCustomer });
  }
  if (isAtDepot) records.change('Task', DepotCallNr ?? 0, { Status: EnumTaskStatus.task_status_06_done });
  return done;
};
