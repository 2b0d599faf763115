/*
 * Works out the options of a select: the list itself may come from an expression, and each entry
 * becomes value and label or is dropped.
 */
import { isPlainObject } from '../../core/utility/values/type-tests';
import type { PellFormParser } from '../expressions/pell-form-parser';

export interface ShownOption {
  readonly value: unknown;
  readonly label: string;
}

/** What a select offers. Options without a value are left out. */
export function optionsOf(options: unknown, parser: PellFormParser): readonly ShownOption[] {
  const list = parser.evaluateList(options);
  return Array.isArray(list) ? list.flatMap((option: unknown) => toOption(option, parser) ?? []) : [];
}

function toOption(option: unknown, parser: PellFormParser): ShownOption | undefined {
  if (typeof option === 'string') {
    const text = parser.evaluateString(option) ?? option;
    return { value: text, label: text };
  }
  // Only null and undefined count as no value, so 0, false and an empty text are offered. Entries
  // such as the number 5 are dropped too.
  if (!isPlainObject(option) || option['value'] == null) return undefined;
  const { value, text } = option;
  return { value, label: parser.evaluateString(text) ?? String(value) };
}
