import { entityTable } from '../entity-table';
import { dateTime, guid, int, text } from '../field-kinds';

/** An installed object (equipment) at a customer, placed in a tree of objects by `ParentGUID`. */
export const ObjectTable = entityTable({
  idField: 'Nr',
  modifiedField: 'Modified',
  addressGroups: {
    qvsobjekt_Address0: { X: 'GeoX', Y: 'GeoY' },
  },
  lookupFields: {
    ObjectTypeGUID: { entity: 'ObjectType', lookupProp: 'GUID' },
    ParentGUID: { entity: 'Object', lookupProp: 'GUID' },
    CustomerNr: { entity: 'Customer', lookupProp: 'Nr' },
  },
  fields: {
    Nr: int,
    Id: text(30),
    Name: text(50),
    InfoFieldService: text(2000),
    GeoX: int,
    GeoY: int,
    GUID: guid,
    ObjectTypeGUID: guid,
    ParentGUID: guid,
    CustomerNr: int,
    Modified: dateTime,
  },
});
