import type { EntityGroup } from '../../../core/entities/relations/entity-group';
import type { OrderReturnsReason } from '../../../core/entities/entity-types';
import { createConditionPredicate } from '../../../expressions/conditions/entity-group-rows';
import { isPlainObject } from '../../../core/utility/values/type-tests';
import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';

/**
 * The reasons for which something can go back: those that suit every one of the rows. The condition may speak of the
 * reason and of all that stands in a row; without one every reason suits.
 */
export function offeredReasons(
  reasons: readonly OrderReturnsReason[],
  condition: ConditionNode | null | undefined,
  rows: readonly EntityGroup[],
): readonly OrderReturnsReason[] {
  if (!isPlainObject(condition)) return reasons;
  const suits = createConditionPredicate(condition as ConditionNode);
  return reasons.filter((OrderReturnsReason) => rows.every((row) => suits({ ...row, OrderReturnsReason })));
}
