import { entityTable } from '../entity-table';
import { bool, dateTime, int, text } from '../field-kinds';

/** One entry of the worker journal of a tour day. */
export const MobileWorkerJournalEntryTable = entityTable({
  idField: 'Nr',
  modifiedField: 'Modified',
  fields: {
    Nr: int,
    JournalType: int,
    TourNr: int,
    Note: text(4000),
    Modified: dateTime,
    ModifiedBy: int,
    CallID: text(-1),
    Editable: bool,
    AbsenceTypeNr: int,
    AbsenceType: int,
    Date: dateTime,
    Begin: dateTime,
    End: dateTime,
    Duration: int,
    PlannedDistance: int,
    ReportedDistance: int,
    CustomerName: text(0),
    Address: text(0),
  },
});
