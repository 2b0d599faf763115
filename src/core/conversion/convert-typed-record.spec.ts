/*
 * Checks how records nested in records are converted in both directions: wrapped when sent,
 * unwrapped when read, and filled in when missing.
 */
import { DataType } from '../entities/data-type';
import { convertTypedList, convertTypedRecord } from './convert-typed-record';
import type { TypeMap } from './field-table';

/**
 * Identcode is a bare code, so its items hold one value under the type's own name.
 */
const types: TypeMap = {
  Delivery: {
    Nr: { type: DataType.TInt },
    Packages: { type: DataType.TCustomType, customType: 'Identcode', isArray: true },
  },
  Identcode: DataType.TString,
  Sender: { UserID: { type: DataType.TString } },
};

const table = {
  Sender: { type: DataType.TCustomType, customType: 'Sender' },
  Note: { type: DataType.TString },
  Deliveries: { type: DataType.TCustomType, customType: 'Delivery', isArray: true, optional: true },
};

describe('convertTypedRecord', () => {
  it('wraps the items it sends, at every depth', () => {
    // "no record" has no Identcode member, so its value is undefined and is sent as an empty text,
    // not dropped.
    const record = {
      Deliveries: [{ Nr: 7, Packages: [{ Identcode: 'P1' }, 'no record'] }],
      Sender: { UserID: '4711', Other: 1 },
    };
    expect(convertTypedRecord(types, record, table, true)).toEqual({
      Sender: { UserID: '4711' },
      Deliveries: [{ Delivery: { Nr: 7, Packages: [{ Identcode: 'P1' }, { Identcode: '' }] } }],
    });
  });

  it('reads the same items without their wrapping', () => {
    // Delivery holds a single record and Identcode a list; both must come out as lists.
    const record = { Deliveries: { Delivery: { Nr: '7', Packages: { Identcode: [{ Identcode: 5 }] } } } };
    expect(convertTypedRecord(types, record, table)).toEqual({
      Sender: {},
      Deliveries: [{ Nr: 7, Packages: ['5'] }],
    });
  });

  it('fills in missing records and lists; only null leaves out an optional one', () => {
    expect(convertTypedRecord(types, {}, table)).toEqual({ Sender: {}, Deliveries: [] });
    expect(convertTypedRecord(types, { Sender: null, Deliveries: null }, table)).toEqual({ Sender: {} });
    // Without a description of its type, even a record that is present comes out empty.
    expect(convertTypedRecord({}, { Sender: { UserID: '1' } }, table)).toEqual({
      Sender: {},
      Deliveries: [],
    });
  });

  it('keeps the place of a record that is there and puts a missing one last', () => {
    // Sending matters here: `convertFields` then keeps a present Sender in table order, whereas
    // null is left out and only added after Note.
    const order = (record: object) => Object.keys(convertTypedRecord(types, record, table, true));
    expect(order({ Note: 'n', Sender: {} })).toEqual(['Sender', 'Note', 'Deliveries']);
    expect(order({ Note: 'n', Sender: null })).toEqual(['Note', 'Sender', 'Deliveries']);
  });
});

it('reads a text in place of a list as an empty one', () => {
  // A text has no member called Sender, so there is nothing to unwrap.
  expect(convertTypedList('text', DataType.TCustomType, types, 'Sender')).toEqual([]);
  expect(convertTypedList(['1', '2'], DataType.TInt, null, '')).toEqual([1, 2]);
});
