import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** The key of a server-side text. */
export const TranslationKeyTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  fields: {
    NR: int,
    Id: text(200),
    Modified: dateTime,
  },
});
