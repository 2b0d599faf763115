import {
  type OpenNodes,
  type TreeItem,
  type TreeNode,
  buildTreeItems,
  countRows,
  initiallyOpen,
  toggled,
} from './tree-items';

const fields = { idProperty: 'id', labelProperty: 'label', childrenProperty: 'children' };

const node = (id: number, ...children: TreeNode[]): TreeNode => ({ id, label: `n${id}`, children });

const forest = [node(1, node(11, node(111), node(112)), node(12)), node(2, node(21, node(211)))];

/** The ids that can be seen. */
const visible = (items: TreeItem[]): string[] =>
  items.flatMap(({ id, children }) => [id, ...visible(children)]);

const draw = (open: OpenNodes, nodes = forest) => visible(buildTreeItems(nodes, open, fields));

it('starts with the top level open', () => {
  expect(draw(initiallyOpen(forest, [], fields))).toEqual(['1', '11', '12', '2', '21']);
});

it('opens the way to a wanted node and the node itself', () => {
  expect(draw(initiallyOpen(forest, ['21'], fields))).toEqual(['1', '11', '12', '2', '21', '211']);
});

it('opens a wanted id under the first top-level node that holds it', () => {
  const twins = [node(1, node(5, node(51))), node(2, node(3, node(5, node(52))))];
  expect(draw(initiallyOpen(twins, ['5'], fields), twins)).toEqual(['1', '5', '51', '2', '3']);
});

it('opens all of many nodes at once', () => {
  const parts = (of: number): TreeNode[] =>
    [0, 1, 2, 3]
      .map((at) => of * 4 + at)
      .flatMap((id) => (id > 0 && id < 2000 ? [node(id, ...parts(id))] : []));
  const wanted = Array.from({ length: 2000 }, (_, at) => String(at));
  const nodes = parts(0);
  expect(countRows(buildTreeItems(nodes, initiallyOpen(nodes, wanted, fields), fields))).toBe(1999);
});

describe('a tree that was empty at first', () => {
  const untouched = initiallyOpen([], [], fields);

  it('shows all that comes later', () => {
    expect(draw(untouched)).toHaveLength(8);
  });

  it('closes an open node at the first tap, and nothing else', () => {
    const open = toggled(untouched, '11', forest, fields);
    expect(draw(open)).toEqual(['1', '11', '12', '2', '21', '211']);
    expect(draw(toggled(open, '11', forest, fields))).toHaveLength(8);
  });
});

it('stays closed when the last open node is closed', () => {
  let open = initiallyOpen(forest, [], fields);
  for (const id of ['1', '2']) open = toggled(open, id, forest, fields);
  expect(draw(open)).toEqual(['1', '2']);
});

it('shows the id of a node whose label is null', () => {
  expect(buildTreeItems([{ id: 7, label: null, children: [] }], 'all', fields)[0].label).toBe('7');
});

it.each([
  [{ id: 1, children: [] }, 'label'],
  [{ label: 'a', children: [] }, 'id'],
  [{ id: 1, label: 'a' }, 'children'],
])('names the field that %j lacks', (incomplete, property) => {
  expect(() => buildTreeItems([incomplete], 'all', fields)).toThrow(
    `oxel-tree - Invalid ${property} property: ${property}`,
  );
});
