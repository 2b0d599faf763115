import { CustomObjectData, isCustomEntityName } from '../entity-schema';
import { EntityRelationPaths } from './relation-paths';

/**
 * The types that lead from one type to another, both included; with `inclusive` false the chain runs on to
 * its end. Empty when no chain holds both in this order.
 */
export function findRelationPath(from: string, to: string, inclusive = true): string[] {
  const source = searchName(from);
  const target = searchName(to);
  const chain = EntityRelationPaths.find(
    (path) => path.includes(source) && path.indexOf(source) < path.indexOf(target),
  );
  if (!chain) return [];
  const end = inclusive ? chain.indexOf(target) + 1 : chain.length;
  const described = source === CustomObjectData ? from : to;
  return chain
    .slice(chain.indexOf(source), end)
    .map((name) => (name === CustomObjectData ? described : name));
}

/** One name stands in the chains for every type that the server has described. */
function searchName(name: string): string {
  return isCustomEntityName(name) ? CustomObjectData : name;
}
