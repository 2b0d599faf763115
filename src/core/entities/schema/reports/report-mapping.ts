import { entityTable } from '../entity-table';
import { dateTime, int } from '../field-kinds';

/** Which report template applies to a call type and engineer. */
export const ReportMappingTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  lookupFields: {
    TaskTypeNo: { entity: 'TaskType', lookupProp: 'Nr' },
    EngineerNo: { entity: 'Engineer', lookupProp: 'Nr' },
  },
  fields: {
    NR: int,
    TaskTypeNo: int,
    EngineerNo: int,
    Modified: dateTime,
    ReportNr: int,
  },
});
