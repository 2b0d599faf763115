import { DataType } from '../data-type';
import type { EntityEnumName } from '../entity-enums';

/** What a field of an entity type holds; the words in which the tables of the types are written. */
export interface FieldKind<Type extends DataType = DataType, EnumName = unknown> {
  readonly type: Type;
  readonly maxLength: number;
  readonly customType?: EnumName;
}

const unlimited = -1;

export const int = kind(DataType.TInt);
export const bool = kind(DataType.TBool);
export const float = kind(DataType.TFloat);
export const date = kind(DataType.TDate);
export const dateTime = kind(DataType.TDateTime);
export const guid = kind(DataType.TGUID);
export const time = kind(DataType.TTime);
export const distance = kind(DataType.TDistance);
export const duration = kind(DataType.TDuration);
export const currency = kind(DataType.TCurrency);
export const translation = kind(DataType.TTranslation, 256);

export const text = (maxLength: number) => kind(DataType.TString, maxLength);
export const phone = (maxLength: number) => kind(DataType.TPhone, maxLength);
export const email = (maxLength: number) => kind(DataType.TEmail, maxLength);
export const url = (maxLength: number) => kind(DataType.TURL, maxLength);

export function oneOf<EnumName extends EntityEnumName>(
  customType: EnumName,
): FieldKind<DataType.TEnum, EnumName> {
  return { type: DataType.TEnum, maxLength: unlimited, customType };
}

function kind<Type extends DataType>(type: Type, maxLength = unlimited): FieldKind<Type, never> {
  return { type, maxLength };
}
