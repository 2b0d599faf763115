import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { isSetDate } from '../../core/dates/date-tests';
import { negativeIdsOf } from '../../core/entities/next-free-negative-id';
import type { EntityRecord } from '../../core/entities/entity-slice';
import { parseJson } from '../../core/utility/records/json';
import { isEmptyObject, pickKeys } from '../../core/utility/records/records';
import { type TypedValues, TypedValuesService } from '../../layout/form/typed-values.service';
import { contextOfPlace } from '../../layout/model/layout-context';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { DatabaseService } from '../../storage/database.service';
import { Drafts } from '../../storage/drafts/drafts';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { AttachmentService } from '../../sync/attachments/attachment.service';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { RecordDrafts } from '../../sync/data/record-drafts';
import { RequestQueue } from '../../sync/queue/request-queue';

type Typed = Readonly<Record<string, TypedValues>>;
type Entered = readonly (readonly [bookingNr: number, changes: EntityRecord])[];

/** What a logout has left to its owner alone. */
interface LeftWork {
  readonly owner: string;
  /** By what each step is and its call. */
  readonly bySteps?: Typed;
  /** Texts, by the names of those who looked after it. */
  readonly others?: Readonly<Record<string, string>>;
}

/** Outlasts the logout, unlike the settings. */
const doneKey = 'hasTakenOverDrafts';
const settingNames = ['typedValues', 'unsentBookings', 'leftValues'];

/** Records that were made here lay in their tables alone. They name their calls by these fields. */
const callFields = {
  MaterialOrder: '',
  MaterialPosting: 'TaskNr',
  ReportData: 'CallNo',
  SCService2Call: 'TaskNr',
} as const;
const markFields = ['pickUpPackageHandlingState', 'deliveryPackageHandlingState'];

/**
 * Versions without a table for it kept what is half done among the settings and in the tables of its records. An update may
 * come amid a report, or with half a truck loaded. Done once, at the first start of a later version; but files are looked for
 * at each start, as an earlier version may have been at work in between.
 */
export async function takeOverEarlierDrafts(workplace: Injector): Promise<void> {
  if (!localStorage.getItem(doneKey)) {
    await takeOverValues(workplace);
    localStorage.setItem(doneKey, 'true');
  }
  await takeOverFiles(workplace);
}

/** Behind a logout they are those of the last technician. */
async function takeOverFiles(workplace: Injector): Promise<void> {
  if (workplace.get(AppSettingsService).activeResourceId)
    await workplace.get(AttachmentService).takeOverEarlierFiles();
}

async function takeOverValues(workplace: Injector): Promise<void> {
  const settings = workplace.get(EncryptedSettings);
  const kept = Promise.all(settingNames.map((name) => settings.read<unknown>(name)));
  await workplace.get(Drafts).ready;
  const isNewTable = workplace.get(Drafts).isEmpty;
  await firstValueFrom(workplace.get(DatabaseService).appStarted);
  const isAtWork = workplace.get(LoginSubject).value;
  if (isNewTable && isAtWork) await takeOverRecords(workplace);
  const [typed, entered, left] = await kept;
  if (isAtWork) takeOverTyped(workplace, (typed ?? {}) as Typed);
  if (isAtWork) takeOverEntered(workplace, (entered ?? []) as Entered);
  if (left) takeOverLeftWork(workplace, left as LeftWork);
  if (typed || entered || left) await settings.forget(settingNames);
}

async function takeOverRecords(workplace: Injector): Promise<void> {
  const entityData = workplace.get(EntityDataService);
  // At once: the server's first answer comes without them.
  takeOverMarks(workplace, entityData.getEntitiesMap('PurchasePackage'));
  const queue = workplace.get(RequestQueue);
  await queue.ready;
  const told = queue.toArray().map(({ localChanges }) => localChanges);
  for (const entityName of Object.keys(callFields) as (keyof typeof callFields)[]) {
    const underWay = negativeIdsOf(entityName, told);
    const records = Object.entries<EntityRecord>(entityData.getEntitiesMap(entityName));
    const unsent = records
      .filter(([id]) => Number(id) < 0 && !underWay.includes(Number(id)))
      .map(([, record]) => record);
    // The server has the rows of a report that have lost their time.
    const isUnsent = ({ Modified }: EntityRecord) => entityName !== 'ReportData' || isSetDate(Modified);
    addRecords(workplace, entityName, unsent.filter(isUnsent));
  }
}

function takeOverTyped(workplace: Injector, typed: Typed): void {
  for (const [place, values] of Object.entries(typed))
    workplace.get(TypedValuesService).keep(contextOfPlace(place), values);
}

function takeOverLeftWork(workplace: Injector, { owner, bySteps = {}, others = {} }: LeftWork): void {
  const { activeResourceId, url } = workplace.get(AppSettingsService);
  if (owner !== `${activeResourceId} ${url}`) return;
  const drafts = workplace.get(Drafts);
  const typed = Object.entries(bySteps).map(([step, values]) => ({ name: step, value: { ...values, step } }));
  void drafts.keep('typedValues', typed);
  const read = <Work>(name: string) => parseJson<Work>(others[name]);
  const deliveries = Object.entries(read<EntityRecord>('begunDeliveries') ?? {});
  void drafts.keep(
    'begunDeliveries',
    deliveries.map(([name, value]) => ({ name, value, about: [['Task', name]] })),
  );
  const material = read<{ orders: Records; postings: Records }>('unsentMaterial');
  const bookings = read<{ made: Records; changes: Entered }>('unsentBookings');
  addRecords(workplace, 'MaterialOrder', material?.orders);
  addRecords(workplace, 'MaterialPosting', material?.postings);
  addRecords(workplace, 'SCService2Call', bookings?.made);
  takeOverEntered(workplace, bookings?.changes ?? []);
  takeOverMarks(workplace, read<Readonly<Record<string, EntityRecord>>>('packageMarks') ?? {});
}

type Records = readonly EntityRecord[];

function addRecords(workplace: Injector, entityName: keyof typeof callFields, records: Records = []): void {
  for (const record of records) {
    const call = record[callFields[entityName]] as number | undefined;
    workplace.get(RecordDrafts).add(entityName, [record], call ? [['Task', call]] : []);
  }
}

function takeOverEntered(workplace: Injector, entered: Entered): void {
  for (const [nr, changes] of entered) workplace.get(RecordDrafts).change('SCService2Call', [nr], changes);
}

function takeOverMarks(workplace: Injector, packages: Readonly<Record<string, EntityRecord>>): void {
  for (const [nr, record] of Object.entries(packages)) {
    const marks = pickKeys(
      record,
      markFields.filter((field) => record[field]),
    );
    if (!isEmptyObject(marks)) workplace.get(RecordDrafts).change('PurchasePackage', [Number(nr)], marks);
  }
}
