/*
 * Describes the records that messages carry, with the same building blocks as the messages
 * themselves. `recordOf` and `listOf` refer to a record by its name, so `Order` leads through
 * `Packages` to `OrderPackage`, and the name must be spelt alike in both places. `TypeMap` offers
 * the tables at run time, with the wire name added to each field, while `RecordFields` gives their
 * types to the compiler.
 */
import { DataType } from '../../core/entities/data-type';
import {
  dateTime,
  fieldTable,
  flag,
  float,
  int,
  listOf,
  type MessageFieldTable,
  recordOf,
  text,
} from './message-fields';

/** The records inside messages. */
const recordFields = {
  Sparepart: {
    ID: text,
    Count: int,
  },
  Order: {
    ID: text,
    Description: text,
    Description2: text,
    ProvisionDate: dateTime,
    Packages: listOf('OrderPackage'),
    Services: listOf('OrderService'),
  },
  OrderPackage: {
    ID: text,
    Weight: int,
    Volume: int,
  },
  OrderService: {
    ID: text,
  },
  Appointment: {
    FunctionCode: int,
    Status: int,
    Date: dateTime,
    Time: dateTime,
    Detour: int,
    FMQVID: text,
    FMExtID: text,
    Info: text,
    Cost: float,
    TimeslotStart: dateTime,
    TimeslotEnd: dateTime,
  },
  /** The sender of a request. */
  Agent: {
    UserID: text,
    Platform: int,
    DeviceID: text,
  },
  ReportItem: {
    ReportIndex: int,
    ParentIndex: int,
    Name: text,
    Value: text,
  },
  /** `Data` is the content as Base64. */
  Attachment: {
    Name: text,
    ContentType: text,
    Data: text,
  },
  AttachmentFiles: {
    File: recordOf('AttachmentMetadata'),
  },
  AttachmentMetadata: {
    Name: text,
    Modified: dateTime,
    FileSize: int,
  },
  AttachmentCall: {
    QVID: int,
    ExtID: text,
    Origin: int,
    Attachments: listOf('Attachment'),
    Info: text,
  },
  CustomerCallHistoryItem: {
    CallId: int,
    CallTag: text,
    TourDate: dateTime,
    TourOrder: int,
    CallTypeTag: text,
    CallStatus: int,
    HasAttachment: flag,
    MaterialsUsed: flag,
    ServicesAdded: flag,
    ReportCount: int,
  },
  Delivery: {
    Nr: int,
    Packages: listOf('Identcode'),
  },
  MobileWorkerJournalEntry: {
    Nr: int,
    JournalType: int,
    TourNr: int,
    Note: text,
    Modified: dateTime,
    ModifiedBy: int,
    CallID: text,
    Editable: flag,
    AbsenceTypeNr: int,
    AbsenceType: int,
    Date: dateTime,
    Begin: dateTime,
    End: dateTime,
    Duration: int,
    PlannedDistance: int,
    ReportedDistance: int,
    CustomerName: text,
    Address: text,
  },
} as const;

/**
 * Taken from `recordFields` and not from `TypeMap`, whose declared type knows its keys just as
 * strings. `Identcode` is missing here, and the value types rely on that: an item of `Packages` in
 * a `Delivery` is sent as { Identcode: 'P1' } but typed as a plain string when received.
 */
export type RecordFields = typeof recordFields;

/** Record type to its fields, or to the type of the one value that each item of a list holds. */
export const TypeMap: Readonly<Record<string, MessageFieldTable | DataType>> = {
  ...Object.fromEntries(Object.entries(recordFields).map(([name, fields]) => [name, fieldTable(fields)])),
  Identcode: DataType.TString,
};
