import { DataType } from '../../core/entities/data-type';

/** One field of a message or of a record inside it. The order of a table is the order on the wire. */
export interface MessageFieldDescriptor extends MessageField {
  /** The name on the wire; letter case counts. */
  readonly name: string;
}

export interface MessageField {
  readonly type: DataType;
  /** The record type of a `TCustomType` field, else the empty text. */
  readonly customType: string;
  readonly isArray: boolean;
  /** Null leaves an optional record or list out of the body; any other one then goes out empty. */
  readonly optional: boolean;
}

export type MessageFields = Readonly<Record<string, MessageField>>;
export type MessageFieldTable = Readonly<Record<string, MessageFieldDescriptor>>;

interface FieldOf<
  Type extends DataType,
  Record extends string,
  IsArray extends boolean,
> extends MessageField {
  readonly type: Type;
  readonly customType: Record;
  readonly isArray: IsArray;
}

export const text = plain(DataType.TString);
export const int = plain(DataType.TInt);
export const float = plain(DataType.TFloat);
export const flag = plain(DataType.TBool);
export const dateTime = plain(DataType.TDateTime);

export function recordOf<Record extends string>(
  customType: Record,
): FieldOf<DataType.TCustomType, Record, false> {
  return { type: DataType.TCustomType, customType, isArray: false, optional: false };
}

export function listOf<Record extends string>(
  customType: Record,
): FieldOf<DataType.TCustomType, Record, true> {
  return { type: DataType.TCustomType, customType, isArray: true, optional: false };
}

export function optional<Field extends MessageField>(field: Field): Field {
  return { ...field, optional: true };
}

export function fieldTable(fields: MessageFields): MessageFieldTable {
  return Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, { name, ...field }]));
}

function plain<Type extends DataType>(type: Type): FieldOf<Type, '', false> {
  return { type, customType: '', isArray: false, optional: false };
}
