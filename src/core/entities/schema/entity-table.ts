import type { AddressGroup, AddressRole, EntitySlice, FieldDefinition, LookupField } from '../entity-slice';
import type { FieldKind } from './field-kinds';

export type FieldKinds = Readonly<Record<string, FieldKind>>;

/** The one place that describes an entity type: its schema, record type and default record follow from it. */
export interface EntityTable<Fields extends FieldKinds = FieldKinds, IdField extends string = string> {
  readonly idField: IdField;
  readonly modifiedField?: string;
  readonly summaryField?: string;
  readonly addressGroups?: Readonly<Record<string, AddressGroup>>;
  readonly lookupFields?: Readonly<Record<string, LookupField>>;
  /** Their order here is the order of every list of fields and of the members of every record. */
  readonly fields: Fields;
}

/** Checks a table as it is written: whatever names a field has to name one that the type has. */
export function entityTable<const Fields extends FieldKinds, const IdField extends FieldName<Fields>>(
  table: CheckedTable<Fields, IdField, FieldName<NoInfer<Fields>>>,
): EntityTable<Fields, IdField> {
  return table as EntityTable<Fields, IdField>;
}

/** The type as the store knows it before any record has arrived. */
export function emptySlice(table: EntityTable): EntitySlice {
  return {
    entities: {},
    activeId: null,
    ids: [],
    idField: table.idField,
    modifiedField: table.modifiedField ?? '',
    summaryField: table.summaryField ?? '',
    fields: fieldDefinitions(table.fields),
    addressGroups: table.addressGroups ?? {},
    lookupFields: table.lookupFields ?? {},
  };
}

type FieldName<Fields> = keyof Fields & string;

interface CheckedTable<Fields, IdField, Field extends string> {
  readonly idField: IdField;
  readonly modifiedField?: Field;
  readonly summaryField?: string;
  readonly addressGroups?: Readonly<Record<string, Partial<Record<AddressRole, Field>>>>;
  readonly lookupFields?: Partial<Record<Field, LookupField>>;
  readonly fields: Fields;
}

function fieldDefinitions(kinds: FieldKinds): Record<string, FieldDefinition> {
  const definitions: Record<string, FieldDefinition> = {};
  for (const name of Object.keys(kinds)) {
    const { type, maxLength, customType } = kinds[name];
    definitions[name] =
      customType === undefined
        ? { name, type, maxLength }
        : { name, type, maxLength, customType: customType as string };
  }
  return definitions;
}
