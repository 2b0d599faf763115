/*
 * Converts records that contain other records by walking the field table and the type map
 * together. `convertTypedRecord` leaves plain fields to `convertFields` and then sets each nested
 * one through `convertNested`, which calls back into `convertTypedRecord` or `convertTypedList`
 * for the next level down.
 */
import { DataType } from '../entities/data-type';
import { isPlainObject } from '../utility/values/type-tests';
import { convertFields } from './convert-fields';
import { convertValue } from './convert-value';
import type { FieldDescription, FieldTable, TypeMap } from './field-table';

/** `convertFields` with the records and lists inside the record: those are there even when it lacks them. */
export function convertTypedRecord(
  types: TypeMap,
  record: object | null | undefined,
  table: FieldTable | DataType,
  isSending = false,
): Record<string, unknown> {
  if (typeof table === 'number') return {};
  const converted = convertFields(record, table, isSending);
  for (const [name, field] of Object.entries(table)) {
    if (!field.customType) continue;
    // The box tells a member that is missing (null) from one that is there but holds null; only
    // the latter leaves out an optional field.
    const nested = record && Object.hasOwn(record, name) ? { value: Reflect.get(record, name) } : null;
    if (field.optional && nested?.value === null) continue;
    // Overwriting a key keeps its place, so a nested record that `convertFields` already put in
    // stays where it was.
    converted[name] = convertNested(types, nested, field, isSending);
  }
  return converted;
}

/**
 * A list of one record type. It may come as a list or wrapped, several items or one, in a record with the
 * type's name; to be sent, each item is wrapped so.
 */
export function convertTypedList(
  value: unknown,
  type: DataType,
  types: TypeMap | null | undefined,
  recordType: string,
  isSending = false,
): unknown[] {
  const items = listOf(value, recordType);
  const table = tableOf(types, recordType);
  // Without a known record type the items are converted as single values.
  if (type !== DataType.TCustomType || !types || table === undefined) {
    return items.map((item) => convertValue(item, type));
  }
  return items.map((item) => {
    const converted =
      typeof table === 'number'
        ? convertValue(memberOf(item, recordType), table)
        : convertTypedRecord(types, item as object, table, isSending);
    return isSending ? { [recordType]: converted } : converted;
  });
}

function convertNested(
  types: TypeMap,
  nested: { readonly value: unknown } | null,
  { customType: recordType = '', isArray }: FieldDescription,
  isSending: boolean,
): unknown {
  const table = tableOf(types, recordType);
  // A missing record is not descended into, so a type that contains itself does not recurse
  // without end.
  if (!nested || table === undefined) return isArray ? [] : {};
  return isArray
    ? convertTypedList(nested.value, DataType.TCustomType, types, recordType, isSending)
    : convertTypedRecord(types, nested.value as object, table, isSending);
}

function tableOf(types: TypeMap | null | undefined, recordType: string): FieldTable | DataType | undefined {
  // `hasOwn` keeps a type named "constructor" from finding a member of the prototype.
  return types && Object.hasOwn(types, recordType) ? types[recordType] : undefined;
}

function listOf(value: unknown, recordType: string): unknown[] {
  if (Array.isArray(value)) return value;
  const wrapped = memberOf(value, recordType);
  if (Array.isArray(wrapped)) return wrapped;
  // One wrapped record counts as a list of one; a wrapped single value gives an empty list.
  return isPlainObject(wrapped) ? [wrapped] : [];
}

function memberOf(value: unknown, name: string): unknown {
  return isPlainObject(value) && Object.hasOwn(value, name) ? value[name] : undefined;
}
