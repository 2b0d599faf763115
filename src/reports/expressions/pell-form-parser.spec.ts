/*
 * Checks the parser from end to end, over constants filled from one sample call, and then the
 * builders of option lists on their own. The tests share a single parser, whose language is the
 * variable "locale": a test that changes it affects those after it. Expected texts of dates and
 * numbers follow from the sample call and from the language set at that point.
 */
import { buildPellFormConstants } from './build-constants';
import { customOptionsOf, optionsOf } from './option-lists';
import { PellFormParser } from './pell-form-parser';
import { reportConstantsTemplate } from './report-constants-template';

/**
 * Months count from 0, so 2 is March. The dates at moment 0 count as not set and are expected as
 * null, and the times on the first day of 1970 have to move to TourDate.
 */
const call = {
  Id: 'C-7',
  Status: 4,
  DateFrom: new Date(2024, 2, 5, 14, 7, 33),
  DateTo: new Date(0),
  UserField1: '123.456',
  TimeFrame1Start: new Date(1970, 0, 1, 8),
  TimeFrame1End: new Date(0),
  TourArrival: new Date(1970, 0, 1, 8, 15),
  TourDate: new Date(2024, 2, 5),
  Duration: 90,
};
const constants = buildPellFormConstants(reportConstantsTemplate, {
  Task: call,
  TaskType: null,
  Engineer: null,
});
/**
 * The second definition names the first, so both evaluating it and collecting its fields have to
 * go through two levels.
 */
const definitions = new Map([
  ['isLong', 'length(values.a) > 3'],
  ['isFit', 'not definitions.isLong and values.b$43 > 0'],
]);
/**
 * Read anew at each evaluation, so assigning to it switches the parser that is already built.
 */
let locale = 'de-DE';
const parser = new PellFormParser(constants, () => locale, definitions);

// Values without a leading "=" are constants: '5' stays as it is, and a list has no text, hence
// null. Sources that don't compile, such as "=1 +", give null too instead of throwing.
it.each([
  ['=1 + 1', '2'],
  [true, 'true'],
  [[1], null],
  [undefined, null],
  ['5', '5'],
  ['=context.task.displayId', 'C-7'],
  ['=context.task.earliestStartDate', '2024-03-05T14:07'],
  ['=context.task.latestEndDate', null],
  ['=context.task.earliestStartTime', '2024-03-05T08:00'],
  ['=context.task.latestEndTime', null],
  ['=context.task.start', '2024-03-05T08:15'],
  ['=context.task.typeName', null],
  ['=context.task.address.displayString', null],
  ["='' + context.task.duration + ' min'", '90 min'],
  ['=length(context.task.materialBookings)', '0'],
  ["='it\\'s'", "it's"],
  ['=', null],
  ['=1 +', null],
  ['=definitions.other', null],
])('reads %j as the text %j', (value, expected) => {
  expect(parser.evaluateString(value)).toBe(expected);
});

it('reads numbers, lists and truth values', () => {
  expect(parser.evaluateNumber('=2 * 3')).toBe(6);
  // In binary the sum isn't exactly 30.3; the parser removes that rest from numeric results.
  expect(parser.evaluateNumber('=10.1 + 20.2')).toBe(30.3);
  // A constant is passed on without conversion, so the text stays a text even where a number is
  // asked for.
  expect(parser.evaluateNumber('5')).toBe('5');
  expect(parser.evaluateNumber('=0 / 0')).toBeNull();
  expect(parser.evaluateBoolean('=1 < 2')).toBe(true);
  expect(parser.evaluateList("=['a', 1]")).toEqual(['a', 1]);
});

it('follows what the form holds', () => {
  const isLong = parser.createBooleanEvaluator('=not definitions.isLong')!;
  expect(isLong.evaluate({ values: { a: 'abcd' } })).toBe(false);
  expect(isLong.evaluate({ values: { a: 'abc' } })).toBe(true);
  // Without a context "values" is null, so the definition can't be computed. The result is null
  // and not false.
  expect(isLong.evaluate()).toBeNull();
  const message = parser.createStringEvaluator("=if value == values.a then null else 'No'")!;
  // With value 1 both sides are equal and the message is null. Without a value, null meets a
  // filled field, which counts as different.
  expect([message.evaluate({ values: { a: 1 }, value: 1 }), message.evaluate({ values: { a: 1 } })]).toEqual([
    null,
    'No',
  ]);
  // The entry's own childValues replace the empty object that stands there outside of a list: 1 +
  // 2 gives 3.
  const ofEntry = { values: { a: 2 }, entities: { childValues: { a: 1 } } };
  expect(parser.createNumberEvaluator('=childValues.a + values.a')!.evaluate(ofEntry)).toBe(3);
});

it('takes an empty field for null and for the empty text', () => {
  const says = (source: string) => parser.evaluateBoolean(source, { values: { a: null, b: 'x', c: false } });
  // The unticked box c is false, which differs from the empty text, while null and '' are both
  // empty.
  expect(["=values.a == ''", '=values.a == null', "=values.b != ''"].map(says)).toEqual([true, true, true]);
  expect(["=values.a != ''", "=values.b == ''", "=values.c == ''"].map(says)).toEqual([false, false, false]);
});

// Comparing with null asks whether a field is filled: an empty list and an unticked box are not,
// but the number 0 is. Comparing with false is stricter, as only a real false equals it and a
// missing field doesn't. An order with an empty side is false in either direction.
it.each([
  ['values.text > 5', { text: '3' }, false],
  ['values.text > 5', { text: '12,5' }, true],
  ['values.text < 5', {}, false],
  ["values.day >= date('2024-05-01')", { day: '2024-05-02' }, true],
  ['values.list != null', { list: [] }, false],
  ['values.list != null', { list: [{ a: 1 }] }, true],
  ['values.box != null', { box: false }, false],
  ['values.box == false', { box: false }, true],
  ['values.box == false', { box: undefined }, false],
  ['values.box == false', {}, false],
  ['values.count != null', { count: 0 }, true],
  ['childValues.a != null', {}, false],
  ['definitions.isLong', { a: 'abcd' }, true],
])('decides %s over %j: %s', (source, values, expected) => {
  expect(parser.createCondition(`=${source}`)?.evaluate({ values })).toBe(expected);
});

// One source compiles but meets a word where it needs a number, the other doesn't compile at all.
// Both conditions can be created and fail only when evaluated, with the same message, which leaves
// out the typed text.
it.each([['values.text > 5'], ['values.text >']])('fails where it cannot decide %s', (source) => {
  const condition = parser.createCondition(`=${source}`);
  expect(() => condition?.evaluate({ values: { text: 'Brandt' } })).toThrow(
    new Error(`The report can't decide "=${source}".`),
  );
});

// German reads 12.500 as 12500 and 1,013 as little more than 1; English does the reverse. The last
// row can't be English grouping, yet it is still read as 1200.5.
it.each([
  ['12.500', 'de-DE', true],
  ['1,013', 'de-DE', false],
  ['12,500', 'en-GB', true],
  ['1.013', 'en-GB', false],
  ['1.200,5', 'en-GB', true],
])('reads %s typed into a plain field as %s writes it', (text, language, isHigh) => {
  const before = locale;
  locale = language;
  expect(parser.createCondition('=values.text > 1000')?.evaluate({ values: { text } })).toBe(isHigh);
  // Put back because the next tests use the same parser.
  locale = before;
});

it.each(['value < context.task.customText1', 'value < values.last'])(
  'reads a number of the call as the office writes it, be it that a plain field shows it: %s',
  (source) => {
    const isLess = parser.createCondition(`=${source}`)!;
    const values = { last: call.UserField1 };
    // As the office writes it, the text lies between the two numbers. Read the German way it would
    // be 123456, and both would be less. The plain field is recognised by its text, which equals
    // one of the call.
    expect([123.4, 123.9].map((value) => isLess.evaluate({ value, values }))).toEqual([true, false]);
  },
);

it('writes in the language of the moment', () => {
  const text = parser.createStringEvaluator('=format(1234.5)')!;
  expect(text.evaluate()).toBe('1.234,5');
  // The evaluator made before the change is used again, which shows that the locale isn't fixed at
  // compilation.
  locale = 'en-GB';
  expect(text.evaluate()).toBe('1,234.5');
});

// A field named twice is listed once. In the second row c stands in the expression itself, b$43
// comes from isFit, and a from isLong, which isFit includes.
it.each([
  ['values.a + values.b$43 > values.a', ['a', 'b$43']],
  ['values.c or definitions.isFit', ['c', 'b$43', 'a']],
])('names the fields behind %s', (source, fields) => {
  expect([...parser.createBooleanEvaluator(`=${source}`)!.crossFieldReferences!]).toEqual(fields);
});

it('reads no fields for a constant', () => {
  expect(parser.createNumberEvaluator(5)).toEqual({ evaluate: expect.any(Function), isConstant: true });
});

it('finds the lists of the dictionary also where expressions cannot write their names', () => {
  const rows = [
    ['My list', 'x', '1'],
    ['B', 'y', '2'],
    ['My list', 'z', '3'],
    ['Mylist', 'other', '4'],
    ['Prüf-Art', 'p', '5'],
  ].map(([Dictionary, Name, Value], NR) => ({ NR, Dictionary, Name, Value, FilterKey: '' }));
  // Rows of one list need not be adjacent: both rows of "My list" end up together, in their order.
  // A list really called Mylist keeps that key for itself.
  const lists = customOptionsOf(rows);
  expect(lists).toMatchObject({
    'My list': [
      { value: '1', text: 'x' },
      { value: '3', text: 'z' },
    ],
    Mylist: [{ value: '4', text: 'other' }],
    PruefArt: [{ value: '5', text: 'p' }],
  });
});

it('offers records by the ids of the office', () => {
  const group = { Id: 'G1' };
  // The record is known by ID and its group by Id, as either spelling is accepted. The group
  // appears only if a function for it is given.
  expect(optionsOf([{ ID: 'M1', Name: 'Pump' }], () => group)).toEqual([
    { value: 'M1', text: 'Pump', group: 'G1' },
  ]);
  expect(optionsOf([{ Id: 'T1' }])).toEqual([{ value: 'T1', text: '' }]);
});
