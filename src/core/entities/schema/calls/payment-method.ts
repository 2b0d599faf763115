import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** A way of payment that a call can name. */
export const PaymentMethodTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  summaryField: 'PaymentName',
  fields: {
    NR: int,
    PaymentName: text(100),
    Modified: dateTime,
  },
});
