import { entityTable } from '../entity-table';
import { dateTime, int } from '../field-kinds';

/** A report of a call, made from a report template. */
export const ReportTable = entityTable({
  idField: 'Id',
  modifiedField: 'ModifiedOn',
  lookupFields: {
    ReportNr: { entity: 'ReportTemplate', lookupProp: 'NR' },
  },
  fields: {
    CallNr: int,
    ReportNr: int,
    ModifiedOn: dateTime,
    Id: int,
  },
});
