import { importProvidersFrom, provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import type { SCService2Call } from '../../../../core/entities/entity-types';
import { TaskTrial } from '../../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { ModalController } from '../../../../platform/overlays/modal-controller';
import { PopoverController } from '../../../../platform/overlays/popover-controller';
import { selectCurrentActivity } from '../../../../state/oxel/activity.selectors';
import type { WorkflowConfigs } from '../../../../state/oxel/definitions/workflow-definitions';
import { Drafts } from '../../../../storage/drafts/drafts';
import { EncryptedSettings } from '../../../../storage/encrypted-settings';
import { RecordNumbers } from '../../../../sync/data/record-numbers';
import type { BookedService } from '../bookings/booked-service';
import { CallServiceComponent } from './call-service.component';

/** What the screen's template works with. */
interface Screen {
  items(): readonly BookedService[];
  isTimerRunning(): boolean;
  fixedBookings(): boolean;
  shownAmount(booking: SCService2Call): number;
  trackByFn(index: number, entry: BookedService): unknown;
  useDeleteSlidingFn(entry: BookedService): boolean;
  updateService2CallAmount(bookingNr: number, amount: number): Promise<void>;
  durationInfoClicked(event: Event, entry: BookedService): Promise<void>;
}

const [counted, timed, started] = [1, 2, 3];
const arrival = new Date(2024, 2, 5, 9);
const editing = { allowServiceEditing: true, allowDeleteService: true };

let trial: TaskTrial;
let screen: Screen;
let entered: object | undefined;
const createPopover = vi.fn(async () => ({
  present: async () => undefined,
  onDidDismiss: async () => ({ data: entered }),
}));

async function open(configs: WorkflowConfigs, ...bookings: Partial<SCService2Call>[]): Promise<void> {
  createPopover.mockClear();
  trial = new TaskTrial(
    provideZonelessChangeDetection(),
    importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
    { provide: EncryptedSettings, useValue: { keep: async () => undefined } },
    { provide: AlertService, useValue: { yesNo: async () => true } },
    { provide: ModalController, useValue: {} },
    { provide: PopoverController, useValue: { create: createPopover } },
  );
  trial.hold('Task', { Nr: 17, Id: 'C-17', TourArrival: arrival });
  trial.hold(
    'SCService',
    { NR: counted, Name: 'Filter', ReportDurationConfig: 0 },
    { NR: timed, Name: 'Search', ReportDurationConfig: 3, Duration: 15 },
    { NR: started, Name: 'Seal', ReportDurationConfig: 2, Duration: 30 },
  );
  trial.hold('SCService2Call', ...bookings.map((booking, at) => ({ NR: at + 1, TaskNr: 17, ...booking })));
  await show(configs);
}

/** Lets the workflow come to the step, maybe once more. */
async function show(configs: WorkflowConfigs): Promise<void> {
  trial.reach(configs);
  const { guid, parentGuid } = trial.engine.store.selectSnapshot(selectCurrentActivity())!;
  const fixture = TestBed.createComponent(CallServiceComponent);
  fixture.componentRef.setInput('currentActivity', { guid, parentGuid, impl: 'call-service' });
  await fixture.whenStable();
  screen = fixture.componentInstance as unknown as Screen;
}

const booking = (nr: number) => trial.record('SCService2Call', nr)!;
const amounts = () => screen.items().map(({ SCService2Call }) => screen.shownAmount(SCService2Call));
const canDelete = () => screen.items().map((entry) => screen.useDeleteSlidingFn(entry));

it('changes and removes the very booking, not another one of its service', async () => {
  const filter = { ServiceNr: counted, PlannedAmount: 2 };
  await open(editing, filter, filter, { ...filter, PlannedAmount: 0 });
  await screen.updateService2CallAmount(2, 5);
  expect(amounts()).toEqual([2, 5]);
  await screen.updateService2CallAmount(2, 0);
  expect([amounts(), booking(2).PlannedAmount]).toEqual([[2], 0]);
});

it('leaves the rows in their places while the server gives the bookings its numbers', async () => {
  const filter = { ServiceNr: counted, PlannedAmount: 1 };
  await open(editing, { ...filter, NR: 8 }, { ...filter, NR: -1 }, { ...filter, NR: -2 });
  const rows = () => screen.items().map((entry, index) => screen.trackByFn(index, entry));
  const before = rows();
  TestBed.inject(RecordNumbers).give({ entityName: 'SCService2Call', from: -1, to: 4711 });
  expect([rows(), screen.items().map(({ SCService2Call }) => SCService2Call.NR)]).toEqual([
    before,
    [8, 4711, -2],
  ]);
});

it('shows what was entered on a service that is registered already', async () => {
  await open(
    editing,
    { ServiceNr: counted, PlannedAmount: 2, ActualAmount: 2 },
    { ServiceNr: counted, PlannedAmount: 1 },
  );
  expect([amounts(), screen.fixedBookings(), canDelete()]).toEqual([[2, 1], true, [false, true]]);
  await screen.updateService2CallAmount(1, 3);
  expect(amounts()).toEqual([3, 1]);
});

it('plans times that nobody may enter, but never over those recorded', async () => {
  await open(
    { allowDeleteService: true },
    { ServiceNr: timed, PlannedAmount: 1 },
    { ServiceNr: timed, PlannedAmount: 3, DurationSeconds: 60 },
  );
  expect(booking(1)).toMatchObject({ DurationSeconds: 900, Start: arrival });
  expect(booking(2)).toMatchObject({ DurationSeconds: 60 });
  expect([amounts(), canDelete()]).toEqual([
    [0, 0],
    [true, true],
  ]);
  await screen.durationInfoClicked(new Event('click'), screen.items()[0]);
  expect(createPopover).not.toHaveBeenCalled();
});

it('lets planned services begin with the real arrival, but leaves what was entered', async () => {
  const seal = { ServiceNr: started, PlannedAmount: 1 };
  await open({}, seal, seal);
  await TestBed.inject(Drafts).ready;
  await show(editing);
  entered = { ReportDurationConfig: 2, DurationInSeconds: 1800, StartDateTime: '2024-03-05T09:00:00' };
  await screen.durationInfoClicked(new Event('click'), screen.items()[1]);
  const begins = () => [booking(1), booking(2)].map(({ Start, Stop }) => [Start, Stop]);
  const planned = [arrival, new Date(2024, 2, 5, 9, 30)];
  expect(begins()).toEqual([planned, planned]);

  const early = new Date(2024, 2, 5, 8, 40);
  trial.hold('Task', { Nr: 17, Id: 'C-17', Status: 5, TourArrival: early });
  await show({});
  expect(begins()).toEqual([[early, new Date(2024, 2, 5, 9, 10)], planned]);
});

it('takes over a start and a duration, and waits while a timer runs', async () => {
  await open(editing, { ServiceNr: started, PlannedAmount: 1 }, { ServiceNr: timed, PlannedAmount: 4 });
  entered = { ReportDurationConfig: 2, DurationInSeconds: 600, StartDateTime: '2024-03-05T10:00:00' };
  await screen.durationInfoClicked(new Event('click'), screen.items()[0]);
  expect(booking(1)).toMatchObject({
    DurationSeconds: 600,
    Start: new Date(2024, 2, 5, 10),
    Stop: new Date(2024, 2, 5, 10, 10),
  });
  entered = { ReportDurationConfig: 3 };
  await screen.durationInfoClicked(new Event('click'), screen.items()[1]);
  expect([screen.isTimerRunning(), amounts(), canDelete()]).toEqual([true, [1, 4], [false, false]]);
  await screen.durationInfoClicked(new Event('click'), screen.items()[0]);
  expect(createPopover).toHaveBeenCalledTimes(2);
});
