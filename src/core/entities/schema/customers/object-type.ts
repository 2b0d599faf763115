import { entityTable } from '../entity-table';
import { dateTime, guid, text, translation } from '../field-kinds';

/** A kind of installed object. */
export const ObjectTypeTable = entityTable({
  idField: 'GUID',
  modifiedField: 'ModifiedAt',
  fields: {
    GUID: guid,
    Name: text(50),
    EntityName: text(256),
    ExtID: text(50),
    LocalizationID: translation,
    ModifiedAt: dateTime,
  },
});
