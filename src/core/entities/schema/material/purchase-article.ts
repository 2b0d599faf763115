import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** The article of a package. */
export const PurchaseArticleTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  lookupFields: {
    ArticleType_Nr: { entity: 'ArticleType', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    ID: text(200),
    ArticleType_Nr: int,
    ProductID: text(200),
    Name: text(200),
    Manufacturer: text(200),
    Modified: dateTime,
  },
});
