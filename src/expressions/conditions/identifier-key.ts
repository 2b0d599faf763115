import type { PropertyPath } from './condition-node';

const keys = new WeakMap<PropertyPath, string>();

/** The text under which a context holds the value of a property: "Task.Status", "_x.Customer.Name". */
export function getIdentifierKey(node: PropertyPath): string {
  const known = keys.get(node);
  if (known !== undefined) return known;
  const key = `${node.l == null ? '' : `_${node.l}.`}${node.e ?? '__'}.${node.p}`;
  keys.set(node, key);
  return key;
}
