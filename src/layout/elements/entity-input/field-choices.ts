import { DataType } from '../../../core/entities/data-type';
import { EntityEnums } from '../../../core/entities/entity-enums';
import type { FieldDefinition } from '../../../core/entities/entity-slice';
import { getEnumKeys } from '../../../core/utility/values/enumerations';

export interface FieldChoice {
  readonly value: unknown;
  /** A translation key. */
  readonly key: string;
}

const yesOrNo: readonly FieldChoice[] = [
  { value: true, key: 'common_yes' },
  { value: false, key: 'common_no' },
];

/** What a field can hold when that is one of a few things; null for a field that takes anything of its type. */
export function fieldChoices({ type, customType }: FieldDefinition): readonly FieldChoice[] | null {
  if (type === DataType.TBool) return yesOrNo;
  if (type !== DataType.TEnum) return null;
  const members = customType && Object.hasOwn(EntityEnums, customType) ? enumOf(customType) : {};
  return getEnumKeys(members).map((key) => ({ value: members[key], key }));
}

function enumOf(name: string): Readonly<Record<string, unknown>> {
  return EntityEnums[name as keyof typeof EntityEnums];
}
