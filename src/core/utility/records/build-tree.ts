import { asArray } from './lists';

export type TreeNode<T> = T & { children: TreeNode<T>[]; disabled: boolean };

/** A mapper may replace a node, also by several or (with an empty list) by none. */
export function buildTree<T extends object, N = TreeNode<T>>(
  childrenOf: (node: TreeNode<T>) => readonly T[] | null | undefined,
  items: readonly T[],
  mapper: (node: TreeNode<T>) => N | readonly N[] = (node) => node as unknown as N,
): N[] {
  return items.flatMap((item) => {
    const node: TreeNode<T> = { ...item, children: [], disabled: false };
    const children = childrenOf(node);
    if (children?.length) node.children = buildTree(childrenOf, children, mapper) as unknown as TreeNode<T>[];
    return asArray(mapper(node)) as readonly N[];
  });
}
