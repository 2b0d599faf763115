import { DataType } from '../../../core/entities/data-type';

const prefixes: Readonly<Partial<Record<DataType, string>>> = {
  [DataType.TPhone]: 'tel: ',
  [DataType.TEmail]: 'mailto:',
  [DataType.TString]: '',
  [DataType.TURL]: '',
};

/** Where the value of a field leads to; null for nowhere. Records come from outside: no script, no odd scheme. */
export function linkTarget(value: unknown, type: DataType | undefined): string | null {
  const prefix = type === undefined ? undefined : prefixes[type];
  const text = String(value ?? '').trim();
  if (prefix === undefined || !text) return null;
  const target = prefix + text;
  return /^(https?:\/\/|mailto:|tel:)/i.test(target) ? target : null;
}
