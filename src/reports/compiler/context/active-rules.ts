import type { TemplateElement } from '../template/template-element';
import type { MessageRecorder } from './attribute-values';
import { usableRules } from './usable-rules';

/** By the id of the item that they check. */
export type ActiveRules = ReadonlyMap<string, readonly TemplateElement[]>;

/**
 * The rules that an item must keep, one of each type: the latest validation in the document decides. Validations that
 * conditions refer to only tell how things are.
 */
export function activeRulesByTarget(
  items: readonly TemplateElement[],
  recorder: MessageRecorder,
): ActiveRules {
  const referred = new Set(
    items
      .filter(({ $type }) => $type === 'condition')
      .flatMap(({ children }) => children.map(({ target }) => target)),
  );
  const rules = new Map<string, TemplateElement[]>();
  for (const item of items.toReversed()) {
    const { $type, id, target } = item;
    if ($type !== 'validation' || !target || referred.has(id)) continue;
    const known = rules.get(target) ?? [];
    rules.set(target, known);
    for (const rule of usableRules(item, recorder))
      if (!known.some(({ type }) => type === rule.type)) known.push(rule);
  }
  return rules;
}
