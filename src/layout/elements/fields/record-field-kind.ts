import { DataType } from '../../../core/entities/data-type';
import { EntityEnums } from '../../../core/entities/entity-enums';
import type { FieldDefinition } from '../../../core/entities/entity-slice';
import { getEnumKeys } from '../../../core/utility/values/enumerations';
import type { FieldChoice, FieldKind, TextField } from './field-kind';

const inputTypes: Readonly<Partial<Record<DataType, TextField['inputType']>>> = {
  [DataType.TPhone]: 'tel',
  [DataType.TEmail]: 'email',
  [DataType.TURL]: 'url',
};

const decimalsOfNumbers: Readonly<Partial<Record<DataType, number>>> = {
  [DataType.TInt]: 0,
  [DataType.TFloat]: Infinity,
  [DataType.TDistance]: 0,
  [DataType.TDuration]: 0,
  [DataType.TCurrency]: 2,
};

const longText = 100;

const yesOrNo: readonly FieldChoice[] = [
  { value: true, label: 'common_yes', isKey: true },
  { value: false, label: 'common_no', isKey: true },
];

/** How a field of a record is filled in. Of a date with its time only the day is picked. */
export function recordFieldKind({ type, customType, maxLength }: FieldDefinition): FieldKind {
  switch (type) {
    case DataType.TBool:
      return { kind: 'choice', choices: yesOrNo };
    case DataType.TEnum:
      return { kind: 'choice', choices: choicesOf(customType) };
    case DataType.TTime:
      return { kind: 'picked', part: 'time' };
    case DataType.TDate:
    case DataType.TDateTime:
      return { kind: 'picked', part: 'date' };
    default:
      return {
        kind: 'text',
        inputType: inputTypes[type] ?? 'text',
        mostDecimals: decimalsOfNumbers[type],
        // -1 and 0 mean no limit.
        maxLength: maxLength > 0 ? maxLength : undefined,
        isLong: type === DataType.TString && (maxLength <= 0 || maxLength >= longText),
      };
  }
}

function choicesOf(enumName: string | undefined): readonly FieldChoice[] {
  if (!enumName || !Object.hasOwn(EntityEnums, enumName)) return [];
  const members: Readonly<Record<string, unknown>> = EntityEnums[enumName as keyof typeof EntityEnums];
  return getEnumKeys(members).map((key) => ({ value: members[key], label: key, isKey: true }));
}
