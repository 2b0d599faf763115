import { entityTable } from '../entity-table';
import { dateTime, float, int, text } from '../field-kinds';

/** A purchase of a call (article, quantity, price, order number); calls reach their purchases through `Task2Purchase`. */
export const PurchaseTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifiedDate',
  lookupFields: {
    TaskNr: { entity: 'Task', lookupProp: 'Nr' },
    ArticleNr: { entity: 'Article', lookupProp: 'NR' },
    ReturnsReason: { entity: 'OrderReturnsReason', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    TaskNr: int,
    ArticleNr: int,
    Quantity: float,
    Price: float,
    Text: text(100),
    OrderNumber: text(32),
    Text2: text(100),
    ModifiedDate: dateTime,
    USERFIELD1: text(100),
    USERFIELD2: text(100),
    USERFIELD3: text(100),
    USERFIELD4: text(100),
    USERFIELD5: text(100),
    ReturnsReason: int,
  },
});
