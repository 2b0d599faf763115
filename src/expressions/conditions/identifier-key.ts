import { memoizeByIdentity } from '../../core/utility/functions/memoize-by-identity';
import type { PropertyValueNode } from '../../state/oxel/definitions/condition-node';

export type PropertyPath = Omit<PropertyValueNode, '_type'>;

/** The text under which a context holds the value of a property: "Task.Status", "_x.Customer.Name". */
export const getIdentifierKey = memoizeByIdentity(
  ({ l, e, p }: PropertyPath) => `${l == null ? '' : `_${l}.`}${e ?? '__'}.${p}`,
);
