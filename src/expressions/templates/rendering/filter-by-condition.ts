import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import { evaluateCondition } from '../../conditions/evaluate-condition';
import { getIdentifierKey } from '../../conditions/identifier-key';
import { listConditionProperties } from '../../conditions/list-condition-properties';
import { ownMember } from '../../conditions/own-member';

/**
 * Keeps the items of a list for which the condition holds: "Status" is the item's own, "Task.Status" its Task's. Records
 * are stored without their empty fields: what an item lacks is null.
 */
export function filterByCondition(value: unknown, condition: ConditionNode): unknown {
  if (!Array.isArray(value)) return value;
  const properties = listConditionProperties(condition);

  return value.filter((item) => {
    const identifiers = new Map<string, unknown>();
    for (const property of properties) {
      const record = property.e == null ? item : ownMember(item, property.e);
      identifiers.set(getIdentifierKey(property), ownMember(record, property.p) ?? null);
    }
    return holds(condition, identifiers);
  });
}

/** An item that the condition can't be decided for is not among those wanted. */
function holds(condition: ConditionNode, identifiers: ReadonlyMap<string, unknown>): boolean {
  try {
    return evaluateCondition(condition, { identifiers });
  } catch {
    return false;
  }
}
