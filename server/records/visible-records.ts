import type { EntityId, EntityRecord } from '../../src/core/entities/entity-slice';
import type { SyncContext } from '../messages/sync-request';
import type { RecordStore } from './record-store';

/** Whose records are asked for, and how. */
export interface View {
  readonly engineerNr: number;
  readonly language: number;
  readonly context: SyncContext;
}

type Test = (record: EntityRecord, view: View, records: RecordStore) => boolean;

const always: Test = () => true;
const never: Test = () => false;
const ofEngineer =
  (field: string): Test =>
  (record, { engineerNr }) =>
    record[field] === engineerNr;
const ofVisibleCall =
  (field: string): Test =>
  (record, view, records) => {
    const call = records.find('Task', record[field] as number);
    return call !== undefined && ownRecords.Task(call, view, records);
  };

/** What an engineer sees of each type day by day; types that are not named are the same for everybody. */
const ownRecords: Readonly<Record<string, Test>> = {
  TourData: ofEngineer('EngineerNr'),
  Task: ofEngineer('TourEngineerNr'),
  Interruption: ofEngineer('EngineerNr'),
  SCService2Call: ofVisibleCall('TaskNr'),
  Attachments: ofVisibleCall('QvId'),
  Purchase: ofVisibleCall('TaskNr'),
  Task2Purchase: ofVisibleCall('TaskNr'),
  PurchasePackage: ({ PurchaseNr }, view, records) =>
    ownRecords.Purchase(records.find('Purchase', PurchaseNr as number) ?? {}, view, records),
  Report: ofVisibleCall('CallNr'),
  ReportData: ofVisibleCall('CallNo'),
  Translation: (record, { language }) => isTextIn(language, record['NR'] as number),
};

const visibleByContext: Readonly<Record<SyncContext, Readonly<Record<string, Test>>>> = {
  Default: ownRecords,
  CallPool: { Task: (call) => call['Status'] === 2 && !call['TourEngineerNr'] },
  CustomerBase: {
    Customer: always,
    Task: never,
    Attachments: always,
    Report: always,
    ReportData: always,
    Translation: ownRecords['Translation'],
  },
  CustomerList: { Customer: always },
};

/** Records that the device makes itself and keeps for as long as it likes. */
const keptByDevice: ReadonlySet<string> = new Set(['MobileWorkerJournalEntry']);

/**
 * The records that a device may hold. Those it has asked for by number stay with it for as long as they
 * exist.
 */
export function visibleIds(
  entity: string,
  view: View,
  asked: ReadonlySet<EntityId>,
  held: ReadonlySet<EntityId>,
  records: RecordStore,
): ReadonlySet<EntityId> {
  if (keptByDevice.has(entity)) return held;
  const test = visibleByContext[view.context][entity] ?? always;
  const staysOnceLoaded = view.context === 'CustomerBase' && entity === 'Task';
  return new Set(
    records
      .all(entity)
      .filter((record) => {
        const id = records.idOf(entity, record);
        return test(record, view, records) || asked.has(id) || (staysOnceLoaded && held.has(id));
      })
      .map((record) => records.idOf(entity, record)),
  );
}

/**
 * The text of a key in one language is a record of its own, numbered by key and language. After a change of
 * language the device so loses the old texts and gets the new ones by the ordinary rules.
 */
export function translationNr(keyNr: number, language: number): number {
  return keyNr * 1000 + language;
}

function isTextIn(language: number, translation: number): boolean {
  return translation % 1000 === language;
}
