import { entityTable } from '../entity-table';
import { int, oneOf, text, translation } from '../field-kinds';

/** A kind of absence with its short code, colour and priority. */
export const AbsenceTypeTable = entityTable({
  idField: 'NR',
  fields: {
    NR: int,
    Color: int,
    AbsenceShort: text(2),
    LocalizationID: translation,
    Summary: text(-1),
    ResourceType: text(0),
    Priority: oneOf('EnumAbsencePriority'),
  },
});
