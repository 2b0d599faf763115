import { entityTable } from '../entity-table';
import { guid } from '../field-kinds';

/** Which object type may stand under which. */
export const ObjectTypeParentsTable = entityTable({
  idField: 'GUID',
  lookupFields: {
    ParentType: { entity: 'ObjectType', lookupProp: 'GUID' },
    ChildType: { entity: 'ObjectType', lookupProp: 'GUID' },
  },
  fields: {
    ParentType: guid,
    ChildType: guid,
    GUID: guid,
  },
});
