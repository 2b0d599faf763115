import type { ExpressionValue } from '../../expressions/typed/values/expression-value';
import type { ReportDictionary } from '../../core/entities/entity-types';
import { normalizeItemId } from '../compiler/template/item-ids';

type OptionLists = Readonly<Record<string, readonly ExpressionValue[]>>;

/** What a select offers: records of the server under the ids by which the office knows them. */
interface Choice {
  readonly ID?: string | null;
  readonly Id?: string | null;
  readonly Name?: string | null;
}

export function optionsOf<T extends Choice>(
  records: readonly T[],
  groupOf?: (record: T) => Choice | null | undefined,
): readonly ExpressionValue[] {
  return records.map((record) => {
    const option = { value: idOf(record), text: record.Name ?? '' };
    return groupOf ? { ...option, group: idOf(groupOf(record)) } : option;
  });
}

/**
 * The lists of the office's dictionary by their names. Expressions can't write every name, so each list can be found
 * under its plain form as well, unless another one is really called so.
 */
export function customOptionsOf(rows: readonly ReportDictionary[]): OptionLists {
  const lists = new Map<string, ExpressionValue[]>();
  for (const { Dictionary, Name, Value } of rows) {
    const list = lists.get(Dictionary ?? '') ?? [];
    lists.set(Dictionary ?? '', list);
    list.push({ value: Value, text: Name });
  }
  const underPlainNames = [...lists].map(([name, list]) => [normalizeItemId(name), list] as const);
  return Object.fromEntries([...underPlainNames.toReversed(), ...lists]);
}

function idOf(record: Choice | null | undefined): string | null {
  return record?.ID ?? record?.Id ?? null;
}
