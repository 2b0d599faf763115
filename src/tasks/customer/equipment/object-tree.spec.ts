/*
 * Checks the object tree by writing it as one line of text and comparing that. Each case gives the
 * objects, object 2 is the active one throughout, and the expected text shows nesting, order and
 * the active mark together.
 */
import type { InstalledObject } from '../../../core/entities/entity-types';
import { buildObjectTree, type ObjectTreeNode } from './object-tree';

/**
 * The GUID follows from the number, so object 3 is 'g3'. The default replaces undefined only; an
 * empty text passed in stays empty.
 */
const object = (Nr: number, ParentGUID?: string, GUID = `g${Nr}`): InstalledObject => ({
  Nr,
  GUID,
  ParentGUID,
});

const emptyGuid = '00000000-0000-0000-0000-000000000000';

/**
 * Children stand in parentheses behind their parent and the active object has a star: '1(3(2*) 4)'
 * is 1 with the parts 3 and 4, and 2 below 3.
 */
const drawn = (nodes: readonly ObjectTreeNode[]): string =>
  nodes
    .map(({ Nr, active, children }) => {
      const parts = drawn(children as ObjectTreeNode[]);
      return `${Nr}${active ? '*' : ''}${parts && `(${parts})`}`;
    })
    .join(' ');

it.each<[string, readonly InstalledObject[], string]>([
  [
    'parts below what they belong to',
    [object(1), object(2, 'g3'), object(3, 'g1'), object(4, 'g1')],
    '1(3(2*) 4)',
  ],
  ['a part of what nobody knows', [object(1, 'elsewhere'), object(2)], '1 2*'],
  [
    'two that name each other, and one that names itself',
    [object(1, 'g2'), object(2, 'g1'), object(3, 'g3')],
    '',
  ],
  ['one without a GUID, where its parent says', [object(1), object(2, 'g1', ''), object(3)], '1(2*) 3'],
  [
    'one whose GUID the server left empty beside others without a parent',
    [object(1, emptyGuid), object(2, emptyGuid, emptyGuid), object(3, 'g1')],
    '1(3) 2*',
  ],
])('shows %s', (_, objects, tree) => {
  expect(drawn(buildObjectTree(objects, 2))).toBe(tree);
});
