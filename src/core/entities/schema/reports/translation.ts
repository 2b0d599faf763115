import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** The server-side text of a key in the user's language. */
export const TranslationTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  lookupFields: {
    TextNr: { entity: 'TranslationKey', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    TextNr: int,
    Text: text(2000),
    Modified: dateTime,
  },
});
