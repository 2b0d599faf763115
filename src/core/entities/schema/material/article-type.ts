import { entityTable } from '../entity-table';
import { bool, dateTime, int, text } from '../field-kinds';

/** A kind of article with its return and scan rules. */
export const ArticleTypeTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  fields: {
    NR: int,
    ID: text(200),
    Name: text(200),
    CanBeReturned: bool,
    MustBeReturned: bool,
    ToBeScanned: bool,
    Modified: dateTime,
  },
});
