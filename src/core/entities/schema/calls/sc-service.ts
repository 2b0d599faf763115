import { entityTable } from '../entity-table';
import { bool, dateTime, int, oneOf, text, translation } from '../field-kinds';

/** A bookable service with its duration, unit, billing text and how its quantity is reported. */
export const SCServiceTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  summaryField: 'Name',
  lookupFields: {
    ServiceGroup_Nr: { entity: 'SCServiceGroup', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    Modified: dateTime,
    Id: text(40),
    Name: text(80),
    Name2: text(80),
    ServiceGroup_Nr: int,
    Duration: int,
    Unit: text(80),
    BillText: text(2000),
    LocalizationID: translation,
    IsActive: bool,
    ReportDurationConfig: oneOf('EnumServiceReportingType'),
  },
});
