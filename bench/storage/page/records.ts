/*
 * Makes up answers of any size for the measurements, with the same content for the same arguments.
 * The total is split by fixed shares over the types, and each record is filled from the schema
 * according to the types of its fields. As numbering starts anew for each type, a smaller answer
 * repeats records of a larger one.
 */
import { DataType } from '../../../src/core/entities/data-type';
import { EntitySchema } from '../../../src/core/entities/entity-schema';
import type { EntityRecord, FieldDefinition } from '../../../src/core/entities/entity-slice';

/** How a large customer's 20,000 records spread over the types. */
const shares = {
  Task: 0.015,
  SCService2Call: 0.035,
  ObjectHistory: 0.05,
  TranslationKey: 0.1,
  MaterialMaster: 0.15,
  Customer: 0.2,
  Object: 0.2,
  Translation: 0.25,
};

export const entityNames = Object.keys(shares) as (keyof typeof shares)[];

/** An answer to a synchronisation as the server would write it, with every field of every record filled. */
export function answerWith(count: number, firstNumber = 1): string {
  // The shares add up to 1. Of 20,000 records 300 are tasks, of 5,000 it is 75; rounding can move
  // other totals by a few.
  const entries = entityNames.map((name) => [
    name,
    {
      items: Array.from({ length: Math.round(count * shares[name]) }, (_, at) =>
        recordOf(name, firstNumber + at),
      ),
    },
  ]);
  return JSON.stringify({ Entities: Object.fromEntries(entries) });
}

function recordOf(name: keyof typeof shares, number: number): EntityRecord {
  const { fields, idField } = EntitySchema[name];
  const values = Object.values(fields).map((field) => [field.name, valueOf(field, number)]);
  // The id comes last to replace the generated value, which for whole numbers would repeat after
  // 1000 records.
  return { ...Object.fromEntries(values), [idField]: number };
}

function valueOf({ type, name }: FieldDefinition, number: number): unknown {
  switch (type) {
    case DataType.TBool:
      return number % 2 === 0;
    case DataType.TFloat:
    case DataType.TCurrency:
      return number / 8;
    case DataType.TDate:
    case DataType.TDateTime:
      // Stays within 1 to 28: number 27 gives the 28th, number 28 the 1st.
      return `2024-05-${String((number % 28) + 1).padStart(2, '0')}T13:00:00+02:00`;
    case DataType.TTime:
      return '1899-12-30T08:15:00+01:00';
    case DataType.TInt:
    case DataType.TEnum:
    case DataType.TDistance:
    case DataType.TDuration:
      return number % 1000;
    default:
      return `${name} ${number}`;
  }
}
