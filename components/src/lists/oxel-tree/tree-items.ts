/** A record of the host's; which fields hold its id, label and children is told beside it. */
export interface TreeNode {
  [field: string]: unknown;
  active?: boolean;
  disabled?: boolean;
  marked?: boolean;
}

export interface TreeFields {
  idProperty: string;
  labelProperty: string;
  childrenProperty: string;
}

/** What the tree draws of a node. */
export interface TreeItem {
  id: string;
  active: boolean;
  disabled: boolean;
  marked: boolean;
  expanded: boolean;
  expandable: boolean;
  /** Only while the node is open. */
  children: TreeItem[];
  label: string;
  item: TreeNode;
}

/** The ids of the open nodes; "all" while nobody has opened or closed one and none was wanted open. */
export type OpenNodes = ReadonlySet<string> | 'all';

export function buildTreeItems(nodes: TreeNode[], open: OpenNodes, fields: TreeFields): TreeItem[] {
  return nodes.map((node) => buildTreeItem(node, open, fields));
}

/** Opens every top-level node and the way to each wanted one. */
export function initiallyOpen(nodes: TreeNode[], wanted: Iterable<string>, fields: TreeFields): OpenNodes {
  const topLevel = nodes.map((node) => idOf(node, fields));
  const open = withOpened(withOpened(new Set(), nodes, topLevel, fields), nodes, wanted, fields);
  return open.size > 0 ? open : 'all';
}

/** A wanted id that stands in several places opens in the first of them only. */
export function withOpened(
  open: ReadonlySet<string>,
  nodes: TreeNode[],
  wanted: Iterable<string>,
  fields: TreeFields,
): ReadonlySet<string> {
  const opened = new Set(open);
  const missing = new Set(wanted);
  const openWayTo = (node: TreeNode): boolean => {
    const id = idOf(node, fields);
    const isWanted = missing.delete(id);
    const ways = childrenOf(node, fields).filter(openWayTo);
    const isOnWay = isWanted || ways.length > 0;
    if (isOnWay) opened.add(id);
    return isOnWay;
  };
  nodes.forEach(openWayTo);
  return opened;
}

export function toggled(open: OpenNodes, id: string, nodes: TreeNode[], fields: TreeFields): OpenNodes {
  const next = new Set(open === 'all' ? allIds(nodes, fields) : open);
  if (!next.delete(id)) next.add(id);
  return next;
}

/** How many rows the open nodes make. */
export function countRows(items: readonly TreeItem[]): number {
  return items.reduce((count, { children }) => count + 1 + countRows(children), 0);
}

function buildTreeItem(node: TreeNode, open: OpenNodes, fields: TreeFields): TreeItem {
  const label = fieldOf(node, 'label', fields.labelProperty) as string | null;
  const id = String(fieldOf(node, 'id', fields.idProperty));
  const children = fieldOf(node, 'children', fields.childrenProperty) as TreeNode[];
  const expanded = open === 'all' || open.has(id);
  const expandable = children.length > 0;
  return {
    id,
    active: node.active ?? false,
    disabled: node.disabled ?? false,
    marked: node.marked ?? false,
    expanded,
    expandable,
    children: expanded && expandable ? buildTreeItems(children, open, fields) : [],
    label: label ?? id,
    item: node,
  };
}

/** A label may be null, which shows the id instead; a node without id or children can't be drawn at all. */
function fieldOf(node: TreeNode, role: 'label' | 'id' | 'children', property: string): unknown {
  const value = node[property];
  if (value === undefined || (value === null && role !== 'label')) {
    throw new Error(`oxel-tree - Invalid ${role} property: ${property}`);
  }
  return value;
}

function allIds(nodes: TreeNode[], fields: TreeFields): string[] {
  return nodes.flatMap((node) => [idOf(node, fields), ...allIds(childrenOf(node, fields), fields)]);
}

const idOf = (node: TreeNode, { idProperty }: TreeFields) => String(node[idProperty]);

const childrenOf = (node: TreeNode, { childrenProperty }: TreeFields) =>
  (node[childrenProperty] as TreeNode[] | undefined | null) ?? [];
