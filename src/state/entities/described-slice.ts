import { memoizeByIdentity } from '../../core/utility/functions/memoize-by-identity';
import type { EntitySlice, EntityTypeDescription } from '../../core/entities/entity-slice';

/** Identifies the records of a type for which the server names no id field. */
const usualIdField = 'GUID';

/** The slice of a type that the server has described, before its first record. */
export const describedSlice = memoizeByIdentity((type: EntityTypeDescription): EntitySlice => ({
  entities: {},
  activeId: null,
  ids: [],
  idField: type.idProp || usualIdField,
  modifiedField: type.modifiedProp ?? '',
  summaryField: type.summaryProp ?? '',
  fields: Object.fromEntries(
    (type.names ?? []).map((name, at) => [
      name,
      { name, type: type.types[at], maxLength: type.maxLengths[at] },
    ]),
  ),
  addressGroups: type.addressGroups ?? {},
  lookupFields: type.lookupFields ?? {},
}));
