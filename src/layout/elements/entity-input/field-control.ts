import { DataType } from '../../../core/entities/data-type';
import { EntityEnums } from '../../../core/entities/entity-enums';
import type { FieldDefinition } from '../../../core/entities/entity-slice';
import { getEnumKeys } from '../../../core/utility/values/enumerations';

/** How a field of a record is filled in. */
export type FieldControl =
  | { readonly kind: 'choice'; readonly choices: readonly FieldChoice[] }
  /** Of a date with its time only the day is picked. */
  | { readonly kind: 'date' | 'time' }
  /** `isLong` takes as many lines as it needs. */
  | {
      readonly kind: 'text';
      readonly inputType: InputType;
      readonly maxLength?: number;
      readonly isLong: boolean;
    };

export interface FieldChoice {
  readonly value: unknown;
  /** A translation key. */
  readonly key: string;
}

type InputType = 'text' | 'tel' | 'email' | 'number' | 'url';

const inputTypes: Readonly<Partial<Record<DataType, InputType>>> = {
  [DataType.TPhone]: 'tel',
  [DataType.TEmail]: 'email',
  [DataType.TInt]: 'number',
  [DataType.TFloat]: 'number',
  [DataType.TDistance]: 'number',
  [DataType.TDuration]: 'number',
  [DataType.TURL]: 'url',
};

const longText = 100;

const yesOrNo: readonly FieldChoice[] = [
  { value: true, key: 'common_yes' },
  { value: false, key: 'common_no' },
];

export function fieldControlOf({ type, customType, maxLength }: FieldDefinition): FieldControl {
  switch (type) {
    case DataType.TBool:
      return { kind: 'choice', choices: yesOrNo };
    case DataType.TEnum:
      return { kind: 'choice', choices: choicesOf(customType) };
    case DataType.TTime:
      return { kind: 'time' };
    case DataType.TDate:
    case DataType.TDateTime:
      return { kind: 'date' };
    default:
      return {
        kind: 'text',
        inputType: inputTypes[type] ?? 'text',
        // -1 and 0 mean no limit.
        maxLength: maxLength > 0 ? maxLength : undefined,
        isLong: type === DataType.TString && (maxLength <= 0 || maxLength >= longText),
      };
  }
}

function choicesOf(enumName: string | undefined): readonly FieldChoice[] {
  if (!enumName || !Object.hasOwn(EntityEnums, enumName)) return [];
  const members: Readonly<Record<string, unknown>> = EntityEnums[enumName as keyof typeof EntityEnums];
  return getEnumKeys(members).map((key) => ({ value: members[key], key }));
}
