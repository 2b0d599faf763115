/*
 * Pins down how single values are read by type, and how `convertFields` picks, orders and drops
 * the fields of a record when reading and when sending.
 */
import { DataType } from '../entities/data-type';
import { EntitySchema } from '../entities/entity-schema';
import { convertFields } from './convert-fields';
import { convertValue } from './convert-value';

// Reading is lenient in some places and strict in others: letters after an integer are ignored, a
// number with a grouping point gives null, and only the lower-case "yes" is true.
it.each([
  ['12,5', DataType.TFloat, 12.5],
  [0.3 - 0.1 - 0.2, DataType.TCurrency, 0],
  ['1.234,5', DataType.TFloat, null],
  ['12abc', DataType.TInt, 12],
  ['abc', DataType.TEnum, null],
  ['Yes', DataType.TBool, false],
  ['yes', DataType.TBool, true],
  [null, DataType.TBool, false],
  [null, DataType.TString, ''],
  [5, DataType.TTranslation, '5'],
  ['17.05.2024', DataType.TDate, new Date(2024, 4, 17)],
  ['abc', DataType.TTime, new Date(0)],
  [{}, DataType.TCustomType, null],
])('reads %j as a value of type %i: %j', (value, type, converted) => {
  expect(convertValue(value, type)).toEqual(converted);
});

it('keeps of a call what its fields name and what reads as their type', () => {
  const received = {
    Foo: 1,
    GeoX: 'abc',
    DepotStop: 'Yes',
    PaymentTotalAmount: '12,5',
    TimeFrame1Start: '1899-12-30T08:15:00+01:00',
    Status: '3',
    Nr: 17,
  };
  const call = convertFields(received, EntitySchema.Task.fields);
  expect(call).toEqual({
    Nr: 17,
    Status: 3,
    TimeFrame1Start: new Date(1970, 0, 1, 8, 15),
    DepotStop: false,
    PaymentTotalAmount: 12.5,
  });
  // The record names Nr last, but the table's order decides.
  expect(Object.keys(call)[0]).toBe('Nr');
});

it('sends dates as local texts and everything else as it is', () => {
  const table = {
    At: { type: DataType.TDateTime },
    Count: { type: DataType.TInt },
    Unset: { type: DataType.TString },
    None: { type: DataType.TString },
  };
  const sent = convertFields(
    { At: new Date(2024, 2, 5, 14, 7, 9), Count: '5', Unset: undefined, None: null },
    table,
    true,
  );
  expect(sent).toEqual({ At: expect.stringMatching(/^2024-03-05T14:07:09[+-]/), Count: '5' });
  // `toEqual` treats an undefined member as missing, so only the keys show that Unset is kept
  // while None, being null, is dropped.
  expect(Object.keys(sent)).toEqual(['At', 'Count', 'Unset']);
});

it('reads a field named __proto__ as data', () => {
  // `fromEntries` and `JSON.parse` both define "__proto__" as an own member; an ordinary
  // assignment would replace the prototype instead.
  const table = Object.fromEntries([['__proto__', { type: DataType.TDateTime }]]);
  const record = convertFields(JSON.parse('{"__proto__":"2024-03-05T14:07:09Z"}'), table);
  expect(Object.getPrototypeOf(record)).toBe(Object.prototype);
  expect(Object.keys(record)).toEqual(['__proto__']);
});
