import { unescapeEntities } from '../../../core/utility/values/unescape-entities';
import { isEmptyValue } from '../../model/field-values';
import type { FieldChoice } from './field-kind';

export interface SelectOption {
  readonly value: unknown;
  readonly label: string;
}

/** What can be chosen, and what was chosen before the office took it away: it is handed on, so it has to be seen. */
export function choicesFor(options: readonly SelectOption[] = [], chosen: readonly unknown[]): FieldChoice[] {
  const offered = new Set(options.map(({ value }) => value));
  const withdrawn = new Set(chosen.filter((value) => !isEmptyValue(value) && !offered.has(value)));
  return [
    ...options.map(({ value, label }) => ({ value, label: unescapeEntities(label) })),
    ...[...withdrawn].map((value) => ({ value, label: String(value) })),
  ];
}
