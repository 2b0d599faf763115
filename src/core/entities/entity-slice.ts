import type { DataType } from './data-type';

/** Numbers and GUIDs in records and tables; the same ids are texts in `LocalChanges` and in deletions. */
export type EntityId = number | string;

export type EntityRecord = Readonly<Record<string, unknown>>;

export interface FieldDefinition {
  readonly name: string;
  readonly type: DataType;
  /** The longest text that may be typed; -1 and 0 mean no limit. Nothing shortens a stored value. */
  readonly maxLength: number;
  /** The enum of a `TEnum` field. */
  readonly customType?: string;
}

/** The fields that make one address of a record, by their role. */
export type AddressGroup = Readonly<Partial<Record<AddressRole, string>>>;

export type AddressRole =
  | 'Street'
  | 'PostalCode'
  | 'City'
  | 'Country'
  | 'District'
  | 'HouseNr'
  | 'X'
  | 'Y'
  | 'NetID'
  | 'Status'
  | 'StateShort'
  | 'TimeZone'
  | 'TimeZoneID'
  | 'Name';

/** Says that a field holds the value that the field `lookupProp` of another type's record has. */
export interface LookupField {
  readonly entity: string;
  readonly lookupProp: string;
}

/** One entity type: its description and the records held of it. */
export interface EntitySlice {
  /** A plain object on purpose: the order of every list is the order of its keys. */
  readonly entities: Readonly<Record<string, EntityRecord>>;
  readonly activeId: EntityId | null;
  /** In the order in which the records were first stored. */
  readonly ids: readonly EntityId[];
  readonly idField: string;
  readonly modifiedField: string;
  readonly summaryField: string;
  readonly fields: Readonly<Record<string, FieldDefinition>>;
  readonly addressGroups: Readonly<Record<string, AddressGroup>>;
  readonly lookupFields: Readonly<Record<string, LookupField>>;
}

/** A type that the server describes at run time. */
export interface EntityTypeDescription {
  readonly name: string;
  readonly idProp: string;
  readonly idPropType: DataType;
  readonly modifiedProp: string;
  readonly summaryProp: string;
  readonly addressGroups: Readonly<Record<string, AddressGroup>>;
  readonly lookupFields: Readonly<Record<string, LookupField>>;
  readonly names: readonly string[];
  readonly maxLengths: readonly number[];
  readonly types: readonly DataType[];
}
