import type { DataType } from '../entities/data-type';

/** What the conversion needs to know of a field of an entity type or of a message. */
export interface FieldDescription {
  readonly type: DataType;
  /** The record type of a `TCustomType` field. */
  readonly customType?: string;
  readonly isArray?: boolean;
  readonly optional?: boolean;
}

export type FieldTable = Readonly<Record<string, FieldDescription>>;

/** The record types inside messages; a bare code stands for a single value. */
export type TypeMap = Readonly<Record<string, FieldTable | DataType>>;
