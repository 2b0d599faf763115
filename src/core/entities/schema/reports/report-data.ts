import { entityTable } from '../entity-table';
import { dateTime, int, oneOf, text } from '../field-kinds';

/** One value of a call or customer report; the device creates such records itself. */
export const ReportDataTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  lookupFields: {
    CallNo: { entity: 'Task', lookupProp: 'Nr' },
  },
  fields: {
    NR: int,
    CallNo: int,
    ReportIndex: int,
    ParentIndex: int,
    Modified: dateTime,
    Name: text(40),
    Value: text(4000),
    Type: oneOf('EnumReportType'),
  },
});
