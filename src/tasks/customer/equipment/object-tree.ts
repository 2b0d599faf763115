import type { InstalledObject } from '../../../core/entities/entity-types';
import { buildTree, type TreeNode } from '../../../core/utility/records/build-tree';

/** What the server writes for none. */
const emptyGuid = '00000000-0000-0000-0000-000000000000';

export type ObjectTreeNode = TreeNode<InstalledObject> & { readonly active: boolean };

/**
 * The objects below those that they are parts of. Whatever has no parent among them stands at the top; objects that lie
 * below themselves are nowhere. One without a GUID has no parts: nothing can name it.
 */
export function buildObjectTree(
  objects: readonly InstalledObject[],
  activeNr: number | undefined,
): ObjectTreeNode[] {
  const named = objects.filter(({ GUID }) => GUID && GUID !== emptyGuid);
  const parts = new Map(named.map(({ GUID }) => [GUID, [] as InstalledObject[]]));
  const topLevel: InstalledObject[] = [];
  for (const object of objects) (parts.get(object.ParentGUID ?? '') ?? topLevel).push(object);
  return buildTree(
    ({ GUID }) => parts.get(GUID ?? ''),
    topLevel,
    (node): ObjectTreeNode => ({ ...node, active: node.Nr === activeNr }),
  );
}
