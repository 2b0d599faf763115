/*
 * Evaluates small condition trees against contexts built in memory and checks the answer or the
 * exact failure. The helpers below build the nodes and the two kinds of context: single values go
 * in under keys of the form "Task.Status", lists for quantifications under the name of their
 * entity. Evaluation reads the clock itself, so the tests of the present time stop it first.
 */
import { describeInTimeZones } from '../../core/dates/time-zones.fixture';
import type {
  ConditionNode,
  DateCastNode,
  NowShift,
  ConditionOperand,
  PropertyValueNode,
} from '../../state/oxel/definitions/condition-node';
import { evaluateCondition } from './evaluate-condition';

const property = (e: string, p: string): PropertyValueNode => ({ _type: 'PROPERTY_VALUE', e, p });
const status = property('Task', 'Status');
/**
 * The operator is a plain string and the node is cast, so that unknown operators such as "~" can
 * be tried too.
 */
const comparison = (l: ConditionOperand, bin: string, r: ConditionOperand) =>
  ({ _type: 'BINARY', bin, l, r }) as ConditionNode;
const truthy = (v: ConditionOperand): ConditionNode => ({ _type: 'TRUTHY_CHECK', v });
const cast = (func: DateCastNode['func'], args: DateCastNode['args']): DateCastNode => ({
  _type: 'DATE_CAST',
  func,
  args,
});
/**
 * The keys must be written as `getIdentifierKey` builds them, or the lookup throws instead of
 * giving a value.
 */
const given = (values: Record<string, unknown>) => ({ identifiers: new Map(Object.entries(values)) });

describe('comparisons', () => {
  // Equality is strict, so 2 and "2" differ, while an order reads both sides as numbers if it can:
  // "9,5" becomes 9.5 and is less than 10. Where neither text is a number the letters decide, so
  // "2024-05-10" comes before "2024-05-9". A word beside a number can't be compared, hence "abc"
  // is neither less than 1 nor at least 1. A date beside a text becomes a text first.
  it.each<[unknown, string, ConditionOperand, boolean]>([
    [2, '==', 2, true],
    [2, '==', '2', false],
    [2, '!=', '2', true],
    [2, '>=', '2', true],
    [2, '<', ' 3 ', true],
    [2, '<', '0x10', false],
    ['10', '<', '9', false],
    ['9,5', '<', '10', true],
    ['2024-05-10', '<', '2024-05-9', true],
    ['10', '<', 9, false],
    ['', '<', 1, true],
    [null, '==', null, true],
    [null, '==', 0, false],
    [null, '<', 1, true],
    [true, '>', 0, true],
    ['abc', '<', 1, false],
    ['abc', '>=', 1, false],
    [new Date(5), '>', 4, true],
    [new Date(2024, 4, 1, 8), '<', '2024-05-01T08:30', true],
    [new Date(2024, 4, 1, 9), '<', '2024-05-01T08:30', false],
  ])('%j %s %j is %s', (value, operator, literal, holds) => {
    // The left value comes from the context because a literal in the tree can't be a `Date`.
    expect(evaluateCondition(comparison(status, operator, literal), given({ 'Task.Status': value }))).toBe(
      holds,
    );
  });

  // With the point as the German mark of thousands, "1.500" is 1500 and exceeds 1000; in British
  // writing it is 1.5. The locale counts for `Values` and `Output` alone, so the same text under
  // `Task` stays 1.5 even with de-DE.
  it.each<[entity: string, text: string, locale: string, isHigh: boolean]>([
    ['Values', '1.500', 'de-DE', true],
    ['Output', '1.500', 'de-DE', true],
    ['Output', '1.500', 'en-GB', false],
    ['Values', '1,500', 'en-GB', true],
    ['Values', '1,500', 'de-DE', false],
    ['Task', '1.500', 'de-DE', false],
    ['Values', 'Brandt', 'de-DE', false],
  ])('reads %s.Hours %j as it was written in %s', (entity, text, locale, isHigh) => {
    const context = { ...given({ [`${entity}.Hours`]: text }), locale };
    expect(evaluateCondition(comparison(property(entity, 'Hours'), '>', 1000), context)).toBe(isHigh);
  });

  it('takes a date as equal only to the same property', () => {
    // Both keys hold the very same object, so `===` can't tell them apart: the differing
    // identifier keys make `==` fail. An order compares the moments instead, which is why `<=`
    // holds.
    const date = new Date();
    const context = given({ 'Task.Status': date, 'Task.Start': date });
    expect(evaluateCondition(comparison(status, '==', status), context)).toBe(true);
    expect(evaluateCondition(comparison(status, '==', property('Task', 'Start')), context)).toBe(false);
    expect(evaluateCondition(comparison(status, '<=', property('Task', 'Start')), context)).toBe(true);
  });
});

// Zero counts as empty, and -0 with it because -0 === 0, but the text "0" is filled. `new Date(0)`
// stands for an unset date, one millisecond later is a set one. Lists are allowed here, unlike in
// comparisons, and count by their length.
it.each([
  ['0', true],
  [NaN, true],
  [new Date(1), true],
  [new Date(0), false],
  [0, false],
  [-0, false],
  ['', false],
  [null, false],
  [false, false],
  [[], false],
  [[{}], true],
])('takes %j as filled: %s', (value, filled) => {
  const context = given({ 'Task.Status': value });
  expect(evaluateCondition(truthy(status), context)).toBe(filled);
  expect(evaluateCondition({ _type: 'FALSY_CHECK', v: status }, context)).toBe(!filled);
});

it('reads the right side of a junction only when the left side leaves it open', () => {
  const context = given({ 'Task.Status': 1 });
  // Reading this property throws, since its key is not in the context. An answer without an error
  // therefore proves that the right side was left alone, and the last expectation shows that it
  // does throw once it is read.
  const missing = truthy(property('Task', 'Missing'));
  expect(evaluateCondition({ _type: 'OR', l: truthy(status), r: missing }, context)).toBe(true);
  expect(evaluateCondition({ _type: 'AND', l: comparison(status, '==', 2), r: missing }, context)).toBe(
    false,
  );
  expect(() => evaluateCondition({ _type: 'AND', l: truthy(status), r: missing }, context)).toThrow();
});

describe('the time', () => {
  // The hour is early on purpose: from 01:30 on 1 May, one day back is 30 April, and two hours
  // more cross midnight to 23:30 on 29 April.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 4, 1, 1, 30) }));
  afterEach(() => vi.useRealTimers());

  it.each<[Partial<NowShift> | null, string]>([
    [null, '2024-05-01T01:30'],
    [{ subtract: true, day: 1, hour: 2 }, '2024-04-29T23:30'],
    [{ day: 30, minute: 45 }, '2024-05-31T02:15'],
  ])('moved by %j is %s', (offset, text) => {
    // Missing parts are filled with zero, but null stays null, so that `movedNow` is also tried
    // without any offset.
    const args = offset && { subtract: false, day: 0, hour: 0, minute: 0, ...offset };
    expect(evaluateCondition(comparison({ _type: 'NOW_FUNC', args }, '==', text), {})).toBe(true);
  });

  // Seconds are cut off, not rounded: 09:05:59 gives 09:05. A mere time such as "18:30" takes its
  // day from the stopped clock, so as a datetime it is 18:30 on 1 May.
  it.each<[DateCastNode, string]>([
    [cast('datetime', '2024-05-17T09:05:59'), '2024-05-17T09:05'],
    [cast('date', '2024-05-17T09:05'), '2024-05-17'],
    [cast('time', '2024-05-17T09:05'), '09:05'],
    [cast('time', property('Output', 'Finished')), '18:30'],
    [cast('datetime', property('Output', 'Finished')), '2024-05-01T18:30'],
    [cast('date', { _type: 'NOW_FUNC' }), '2024-05-01'],
    [cast('time', property('Task', 'DateFrom')), '23:59'],
    [cast('datetime', property('Task', 'TourArrival')), '2024-05-17T08:05'],
  ])('%j is cast to %s', (node, text) => {
    const context = given({
      'Task.DateFrom': '2024-05-17T23:59',
      'Task.TourArrival': new Date(2024, 4, 17, 8, 5),
      'Output.Finished': '18:30',
    });
    expect(evaluateCondition(comparison(node, '==', text), context)).toBe(true);
  });

  // The cast yields null instead of failing. Compared with today's text it has an empty side, for
  // which `isInOrder` answers false, so an unset date does not count as past.
  it.each([null, ''])('leaves a date unset that is %j', (unset) => {
    const date = cast('date', property('Task', 'DateFrom'));
    const context = given({ 'Task.DateFrom': unset });
    expect(evaluateCondition({ _type: 'FALSY_CHECK', v: date }, context)).toBe(true);
    expect(evaluateCondition(comparison(date, '<', cast('date', { _type: 'NOW_FUNC' })), context)).toBe(
      false,
    );
  });
});

// JavaScript's own `Date` reads a text like "2024-05-17" as midnight in UTC, which is another
// local hour in other zones. The cast must give local midnight wherever it runs.
describeInTimeZones('a day without a time', () => {
  it('begins at midnight here', () => {
    const day = cast('datetime', property('Output', 'Day'));
    const context = given({ 'Output.Day': '2024-05-17' });
    expect(evaluateCondition(comparison(day, '==', '2024-05-17T00:00'), context)).toBe(true);
  });
});

describe('quantifications', () => {
  const tasks = [
    { Status: 5, Name: 'a' },
    { Status: 6, Name: 'b' },
  ];
  const customers = [{ Name: 'b' }, { Name: 'c' }];
  const quantified = (q: 'forall' | 'exists', exp: ConditionNode, vars = [{ x: 'T', e: 'Task' }]) =>
    ({ _type: 'QUANTIFICATION', q, vars, exp }) as const;
  // No identifiers are given: the fields of the current item are bound in front of them, and
  // nothing else is read.
  const over = (sets: Record<string, unknown>) => ({ quantifierSets: new Map(Object.entries(sets)) });
  const isDone = comparison(property('T', 'Status'), '==', 6);

  // The empty list follows `some` and `every`: nothing exists in it, yet everything holds for all
  // of it.
  it.each<[unknown[], boolean, boolean]>([
    [tasks, true, false],
    [tasks.slice(1), true, true],
    [tasks.slice(0, 1), false, false],
    [[], false, true],
  ])('over %j: exists %s, forall %s', (items, exists, forall) => {
    expect(evaluateCondition(quantified('exists', isDone), over({ Task: items }))).toBe(exists);
    expect(evaluateCondition(quantified('forall', isDone), over({ Task: items }))).toBe(forall);
  });

  // Of the four pairs just one has equal names, "b" with "b". That is enough for `exists` and too
  // little for `forall`.
  it('tests every pair of two variables', () => {
    const both = [
      { x: 'T', e: 'Task' },
      { x: 'C', e: 'Customer' },
    ];
    const sameName = comparison(property('T', 'Name'), '==', property('C', 'Name'));
    const context = over({ Task: tasks, Customer: customers });
    expect(evaluateCondition(quantified('exists', sameName, both), context)).toBe(true);
    expect(evaluateCondition(quantified('forall', sameName, both), context)).toBe(false);
  });

  it('takes a field that a record lacks as null, whatever the record before it holds', () => {
    // The second record has no `Status`. It must be bound as null: a missing key would throw, and
    // a 6 left over from the first record would make `forall` true.
    const context = over({ Task: [{ Status: 6 }, { Name: 'b' }] });
    const isEmpty = comparison(property('T', 'Status'), '==', null);
    expect(evaluateCondition(quantified('forall', isDone), context)).toBe(false);
    expect(evaluateCondition(quantified('exists', isEmpty), context)).toBe(true);
  });
});

it.each<[string, unknown, Parameters<typeof evaluateCondition>[1]]>([
  [
    'could not get property value from context for property node [{"_type":"PROPERTY_VALUE","e":"Task","p":"Status"}] (empty identifiers context)',
    truthy(status),
    {},
  ],
  [
    'could not get value of key "Task.Status" from context for property node [{"_type":"PROPERTY_VALUE","e":"Task","p":"Status"}].',
    truthy(status),
    given({}),
  ],
  [
    'could not get value of key "__.constructor" from context for property node [{"_type":"PROPERTY_VALUE","p":"constructor"}].',
    truthy({ _type: 'PROPERTY_VALUE', p: 'constructor' }),
    given({}),
  ],
  [
    'could not interpret array like value of key "Task.Status" from context for property node [{"_type":"PROPERTY_VALUE","e":"Task","p":"Status"}].',
    comparison(status, '==', 1),
    given({ 'Task.Status': [] }),
  ],
  [
    'could not cast string value [2023-02-29] to type date, date is NaN in node [{"_type":"DATE_CAST","func":"date","args":"2023-02-29"}].',
    truthy(cast('date', '2023-02-29')),
    {},
  ],
  [
    'could not cast property value [soon] to type time, date is NaN in node [{"_type":"DATE_CAST","func":"time","args":{"_type":"PROPERTY_VALUE","e":"Task","p":"Status"}}].',
    truthy(cast('time', status)),
    given({ 'Task.Status': 'soon' }),
  ],
  [
    'value of property to be cast to date is not of type string. It needs to be a date string parsable by new Date() in node [{"_type":"DATE_CAST","func":"date","args":{"_type":"PROPERTY_VALUE","e":"Task","p":"Status"}}].',
    truthy(cast('date', status)),
    given({ 'Task.Status': 5 }),
  ],
  [
    'could not get value from binary expression child node, unknown node: [{"_type":"X"}].',
    comparison(1, '==', { _type: 'X' } as never),
    {},
  ],
  [
    'could not find quantifier sets in context for property node [{"_type":"QUANTIFICATION","q":"exists","vars":[{"x":"T","e":"Task"}],"exp":null}]',
    { _type: 'QUANTIFICATION', q: 'exists', vars: [{ x: 'T', e: 'Task' }], exp: null },
    given({}),
  ],
  [
    'quantifier set in context is not given or not an array for entity [Task] in node [{"_type":"QUANTIFICATION","q":"exists","vars":[{"x":"T","e":"Task"}],"exp":null}]',
    { _type: 'QUANTIFICATION', q: 'exists', vars: [{ x: 'T', e: 'Task' }], exp: null },
    { quantifierSets: new Map() },
  ],
  [
    'could not interpret quantification node with quantifier ["most"].',
    { _type: 'QUANTIFICATION', q: 'most', vars: [{ x: 'T', e: 'Task' }], exp: null },
    {},
  ],
  ['could not interpret node of type ["XOR"].', { _type: 'XOR' }, {}],
  ['could not interpret operator ["~"].', comparison(1, '~', 2), {}],
])('says "%s"', (message, node, context) => {
  // An error object is compared by its whole message; a plain string would also pass as a mere
  // part of it.
  expect(() => evaluateCondition(node as ConditionNode, context)).toThrow(
    new Error(`Boolean interpreter: ${message}`),
  );
});
