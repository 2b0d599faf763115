import { entityTable } from '../entity-table';
import { dateTime, int, text, translation } from '../field-kinds';

/** A kind of interruption with a duration. */
export const InterruptionTypeTable = entityTable({
  idField: 'Nr',
  modifiedField: 'Modified',
  fields: {
    Nr: int,
    Id: text(30),
    Name: text(50),
    Duration: int,
    Modified: dateTime,
    LocalizationID: translation,
  },
});
