import type { PropertyPath } from './condition-node';
import { oncePerNode } from './once-per-node';

/** The text under which a context holds the value of a property: "Task.Status", "_x.Customer.Name". */
export const getIdentifierKey = oncePerNode(
  ({ l, e, p }: PropertyPath) => `${l == null ? '' : `_${l}.`}${e ?? '__'}.${p}`,
);
