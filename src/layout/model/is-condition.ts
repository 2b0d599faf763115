import { isEmptyObject } from '../../core/utility/records/records';
import { isPlainObject } from '../../core/utility/values/type-tests';
import type { LayoutCondition } from './layout-template';

/** Templates may hold anything where a condition belongs; what is none hides and locks nothing. */
export function isCondition(value: unknown): value is LayoutCondition {
  return isPlainObject(value) && !isEmptyObject(value);
}
