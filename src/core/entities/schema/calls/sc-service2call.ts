import { entityTable } from '../entity-table';
import { dateTime, float, int, text } from '../field-kinds';

/** A service booked on a call, with planned and actual amount and its timing; the device creates such records itself. */
export const SCService2CallTable = entityTable({
  idField: 'NR',
  modifiedField: 'Modified',
  lookupFields: {
    TaskNr: { entity: 'Task', lookupProp: 'Nr' },
    ServiceNr: { entity: 'SCService', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    Modified: dateTime,
    TaskNr: int,
    ServiceNr: int,
    PlannedAmount: float,
    ActualAmount: float,
    Price: float,
    DurationSeconds: int,
    Start: dateTime,
    Stop: dateTime,
    Userfield1: text(100),
    Userfield2: text(100),
    Userfield3: text(100),
  },
});
