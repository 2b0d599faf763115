/*
 * Puts conditions through DynamicConditionService and compares the list of results that each one
 * gives. A condition starts as text, conditionOf parses it, and follow subscribes and returns an
 * array that goes on filling while the test changes records, moves the clock or fires window
 * events. So a test first subscribes, then acts, and compares at the end. The tests with a form
 * use the service's own follow, whose emitted function is applied to a set of fields and may also
 * answer undefined.
 */
import { TestBed } from '@angular/core/testing';
import { type Store } from '@ngxs/store';
import { CreateOrReplace, Update } from '../../state/entities/entities.actions';
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import { FileLogService } from '../../storage/log/file-log.service';
import { parseTemplate } from '../templates/syntax/parse-template';
import type { IfNode } from '../templates/template-node';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { DynamicConditionService } from './dynamic-condition.service';
import { runProcess, setUpRecords } from './services.fixture';

/**
 * Conditions on Task read the record with Nr 1 through this context, so the updates below go to
 * that one.
 */
const row: EntitySelectorContext = { parentGuid: 'process', selectedEntityName: 'Task', selectedEntityId: 1 };

let store: Store;
let conditions: DynamicConditionService;

beforeEach(() => {
  // Half a minute past 10:15, so the next full minute is 30,000 ms away. The clock is faked before
  // the store and the service are set up.
  vi.useFakeTimers({ now: new Date(2024, 4, 1, 10, 15, 30) });
  store = setUpRecords();
  store.dispatch(
    new CreateOrReplace('Task', [
      { Nr: 1, Status: 4, DateFrom: new Date(2024, 4, 1, 10, 15) },
      { Nr: 2, Status: 5 },
    ]),
  );
  conditions = TestBed.inject(DynamicConditionService);
});
afterEach(() => vi.useRealTimers());

function conditionOf(text: string): ConditionNode {
  // A condition is only parsed as part of a template, so the text is wrapped in an if block and
  // the condition taken from its node.
  return (parseTemplate(`{{@if(${text})}}x{{/if}}`).templateAst[0] as IfNode).condition;
}

function follow(condition: Parameters<DynamicConditionService['evaluate']>[0], scope = row): unknown[] {
  const heard: unknown[] = [];
  conditions.evaluate(condition, scope).subscribe({
    next: (result) => heard.push(result),
    // A failing stream leaves its message among the results, where the comparison shows it.
    error: (error: Error) => heard.push(error.message),
  });
  return heard;
}

it('follows the record and tells each change of the result once', () => {
  const heard = follow(conditionOf('Task.Status >= 5'));
  // Starting from 4, the statuses 3, 5, 6 and 2 give false, true, true and false. The repeats are
  // dropped, which leaves three results.
  for (const Status of [3, 5, 6, 2]) store.dispatch(new Update('Task', 1, { Status }));
  expect(heard).toEqual([false, true, false]);
});

it('follows the records of a quantification', () => {
  const heard = follow(conditionOf('forall T = Task: T.Status >= 5'));
  // Task 2 already has status 5, so task 1 alone, with its 4, keeps the statement from holding for
  // all.
  store.dispatch(new Update('Task', 1, { Status: 5 }));
  expect(heard).toEqual([false, true]);
});

it('turns with the full minute, although no data change', () => {
  const heard = follow(conditionOf('datetime(Task.DateFrom) < now()'));
  expect(heard).toEqual([false]);
  // This is 10:15:59.999, where now() still counts as 10:15 and isn't later than DateFrom. One
  // millisecond more makes it 10:16.
  vi.advanceTimersByTime(29_999);
  expect(heard).toEqual([false]);
  vi.advanceTimersByTime(1);
  expect(heard).toEqual([false, true]);
});

it.each([
  ['Task.DateFrom is empty', true],
  ['Task.DateFrom is empty and date(Task.DateFrom) < date(now())', true],
  ['Task.DateFrom == Task.DateTo', true],
  ['Task.DateFrom < now()', true],
  ['Task.TimeFrame1Start is empty', false],
])('says of "%s" while nobody has set the dates: %s', (text, expected) => {
  // A date of 0 ms counts as not set. One of 1 ms does count as set, which is why TimeFrame1Start
  // is not empty.
  const [DateFrom, DateTo, midnight] = [new Date(0), new Date(0), new Date(1)];
  store.dispatch(new Update('Task', 1, { DateFrom, DateTo, TimeFrame1Start: midnight }));
  expect(follow(conditionOf(text))).toEqual([expected]);
});

it('follows the connection', () => {
  const heard = follow(conditionOf('Device.Online == false'));
  // The events alone change the result: the service takes the state from the kind of event and
  // reads navigator.onLine only for the first value.
  window.dispatchEvent(new Event('offline'));
  window.dispatchEvent(new Event('online'));
  expect(heard).toEqual([false, true, false]);
});

describe('with a form', () => {
  beforeEach(() => Object.assign(TestBed.inject(FileLogService), { writeLogMessage: vi.fn() }));

  const ask = (text: string, fields: object) => {
    const said: unknown[] = [];
    // The form offers the same fields in both shapes that the service knows, directly and through
    // read.
    const form = { fields: fields as Record<string, unknown>, read: () => ({ values: { ...fields } }) };
    // Each emitted decision is applied at once, so the list grows only when something beside the
    // form changes.
    conditions.follow(conditionOf(text), row).subscribe((decide) => said.push(decide(form)));
    return said;
  };

  // "much" is undecided for both > and <=, so it isn't simply taken as false. A missing Box is
  // null, which differs from false.
  it.each([
    ['Values.Amount > 5', { Amount: '12' }, true],
    ['Values.Amount > 5', { Amount: '3,5' }, false],
    ['Values.Amount > 5', { Amount: 'much' }, undefined],
    ['Values.Amount <= 5', { Amount: 'much' }, undefined],
    ['Values.Faults', { Faults: [] }, false],
    ['Values.Faults', { Faults: [{ Fault: 'Leak' }] }, true],
    ['Values.Box', { Box: false }, false],
    ['Values.Box == false', { Box: false }, true],
    ['Values.Box == false', {}, false],
    ['Values.Missing == null', {}, true],
  ])('says of "%s" over %j: %s', (text, fields, expected) => {
    expect(ask(text, fields)).toEqual([expected]);
  });

  it('decides anew when a record changes', () => {
    const said = ask('Task.Status > Values.Least', { Least: 4 });
    // The form stays as it is: 4 > 4 is false, and 5 > 4 is true.
    store.dispatch(new Update('Task', 1, { Status: 5 }));
    expect(said).toEqual([false, true]);
  });
});

it('reads the output of the last task once; a field that it lacks is null', () => {
  runProcess(store, { lastTaskOutput: { Answer: 'Yes' } });
  const heard = follow(conditionOf('Output.Answer == "Yes"'));
  // The first subscription has read its output already and stays at "Yes". The conditions followed
  // after this line read the new output.
  runProcess(store, { lastTaskOutput: { Answer: 'No' } });
  expect(heard).toEqual([true]);
  expect(follow(conditionOf('Output.Missing'))).toEqual([false]);
  expect(follow(conditionOf('Output.Missing == null'))).toEqual([true]);
});

it('says no without a condition', () => expect(follow(null)).toEqual([false]));

it('says no while a condition cannot be decided, and tells the log why', () => {
  const writeLogMessage = vi.fn();
  Object.assign(TestBed.inject(FileLogService), { writeLogMessage });
  const heard = follow(conditionOf('datetime(Task.DateTo) < now()'));
  // "soon" can't be read as a date. That counts as false and equals the result before it, so
  // nothing new is heard until a real date, 10:00, arrives.
  store.dispatch(new Update('Task', 1, { DateTo: 'soon' }));
  expect(heard).toEqual([false]);
  store.dispatch(new Update('Task', 1, { DateTo: new Date(2024, 4, 1, 10) }));
  expect(heard).toEqual([false, true]);

  // The same faulty condition is followed twice, yet the log below holds its message once.
  expect([...follow(conditionOf('Status == 4')), ...follow(conditionOf('Status == 4'))]).toEqual([
    false,
    false,
  ]);
  expect(writeLogMessage.mock.calls).toEqual([
    [expect.stringContaining('could not cast property value [soon]')],
    [expect.stringContaining('could not get value of key "__.Status"')],
  ]);
});
