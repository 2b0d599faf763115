import { TestBed } from '@angular/core/testing';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { TypedValuesService } from '../../../layout/form/typed-values.service';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import { CancelProcess, UpdateFlowElementDefinitions } from '../../../state/oxel/oxel-engine.actions';
import { Drafts } from '../../../storage/drafts/drafts';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { UnsentBookingsService } from '../services/bookings/unsent-bookings.service';
import { UnsentEntriesService } from './unsent-entries.service';

it('knows the calls with entries of his own, and names these by what was booked or filled in', async () => {
  const trial = new TaskTrial()
    .hold('Task', { Nr: 17, Name: 'Bakery' }, { Nr: 18 })
    .hold('SCService', { NR: 4, Name: 'Inspection' });
  trial.hold('SCService2Call', { NR: 9, TaskNr: 17, ServiceNr: 4 }).reach();
  await TestBed.inject(Drafts).ready;
  const entries = TestBed.inject(UnsentEntriesService);
  expect(entries.existsFor(17)).toBe(false);
  TestBed.inject(EntityDataService).draft('SCService2Call', [9], { PlannedAmount: 2 });
  expect([entries.existsFor(17), entries.existsFor(18)]).toEqual([true, false]);
  expect([entries.lossesOf('Task', [17]), entries.lossesOf('SCService2Call', [9])]).toEqual([
    ['Bakery: Inspection'],
    ['Inspection'],
  ]);

  const { guid, parentGuid } = trial.engine.store.selectSnapshot(selectCurrentActivity())!;
  const fields = { remark: 'Leaks', signature: '0;0;27;12;-1;-1;54;25;' };
  TestBed.inject(TypedValuesService).keep({ activityGuid: guid, parentGuid }, { fields, records: {} });
  expect(entries.lossesOf('Task', [17])).toEqual(['Bakery: Inspection, Leaks']);

  // Nobody has entered the time that a service is planned for, and a report says more than its rows.
  const service = { SCService2Call: { NR: 9 }, SCService: { NR: 4, Duration: 30 } };
  TestBed.inject(UnsentBookingsService).plan(service, { Nr: 17 });
  TestBed.inject(EntityDataService).draftNew(
    'ReportData',
    [{ NR: -1, CallNo: 17, Name: 'Page1' }],
    [['Task', 17]],
  );
  expect(entries.lossesOf('Task', [17])).toEqual(['Bakery: object_history_type_taskreport_id, Leaks']);

  // He looks at something else.
  trial.engine.store.dispatch(new CancelProcess());
  expect(entries.existsFor(17)).toBe(true);
});

it('names what was typed by its words, and a signature or a tick by its label', () => {
  const trial = new TaskTrial().reach();
  const labelled = (outputId: string) => ({ outputId, type: '', config: { label: `Label of ${outputId}` } });
  const elements = ['remark', 'signature', 'tick', 'empty'].map(labelled);
  const sections = [{ type: 'main', config: {}, fieldsets: [{ type: '', config: {}, elements }] }];
  const layoutTemplates = { base: { breakpoints: [{ sections }] } };
  const id = 'User_Next';
  trial.engine.store.dispatch(new UpdateFlowElementDefinitions(id, { layoutTemplates }));
  const fields = { remark: 'Seal, 2 pieces', signature: '0;0;10;5;', tick: true, empty: '' };
  const typed = { elementId: id, context: {}, fields, records: {} };
  expect(TestBed.inject(UnsentEntriesService).describe([{ typed }])).toEqual([
    'Seal, 2 pieces',
    'Label of signature',
    'Label of tick',
  ]);
});
