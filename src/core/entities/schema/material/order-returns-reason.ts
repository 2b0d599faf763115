import { entityTable } from '../entity-table';
import { dateTime, int, text, translation } from '../field-kinds';

/** A reason for returning an article or package. */
export const OrderReturnsReasonTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifiedAt',
  fields: {
    NR: int,
    ID: text(50),
    LocalizationID: translation,
    ModifiedAt: dateTime,
    Name: text(256),
    VisualisationGroup: text(1000),
  },
});
