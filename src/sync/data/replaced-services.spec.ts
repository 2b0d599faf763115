import type { SCService2Call } from '../../core/entities/entity-types';
import { EntitySchema } from '../../core/entities/entity-schema';
import { findReplacedServices } from './replaced-services';

const line = (NR: number, TaskNr = 17, ServiceNr = 3): SCService2Call => ({ NR, TaskNr, ServiceNr });

it.each<[string, readonly number[], readonly SCService2Call[], readonly (readonly number[])[]]>([
  ['the same service of the same call', [5], [line(9)], [[5, 9]]],
  [
    'each of several',
    [5, 6],
    [line(9), line(10)],
    [
      [5, 9],
      [6, 10],
    ],
  ],
  ['no other service', [5], [line(9, 17, 4)], []],
  ['no other call', [5], [line(9, 18)], []],
  ['no line that was there before', [5], [line(6)], []],
  ['none that was only taken off', [5], [], []],
])('finds in the place of a planned service %s', (_, deletedKeys, items, replaced) => {
  const SCService2Call = { ...EntitySchema.SCService2Call, entities: { 5: line(5), 6: line(6) } };
  const changes = { SCService2Call: { deletedKeys, items: items as unknown as Record<string, unknown>[] } };
  const found = findReplacedServices(changes, { ...EntitySchema, SCService2Call });
  expect(found.map(({ from, to }) => [from, to])).toEqual(replaced);
});
