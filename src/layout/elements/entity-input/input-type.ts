import { DataType } from '../../../core/entities/data-type';

export type InputType = 'text' | 'tel' | 'email' | 'number' | 'url' | 'date' | 'datetime-local' | 'time';

const inputTypes: Readonly<Partial<Record<DataType, InputType>>> = {
  [DataType.TPhone]: 'tel',
  [DataType.TEmail]: 'email',
  [DataType.TInt]: 'number',
  [DataType.TFloat]: 'number',
  [DataType.TDistance]: 'number',
  [DataType.TDuration]: 'number',
  [DataType.TURL]: 'url',
  [DataType.TDate]: 'date',
  [DataType.TDateTime]: 'datetime-local',
  [DataType.TTime]: 'time',
};

export function getInputTypeByDataType(type: DataType | undefined): InputType {
  return (type !== undefined && inputTypes[type]) || 'text';
}
