/*
 * Checks the way between types against the real chains: order counts, and a type leads nowhere to
 * itself.
 */
import { findRelationPath } from './find-relation-path';

it.each([
  ['TourData', 'TaskType', ['TourData', 'Task', 'TaskType']],
  ['Task', 'Pump', ['Task', 'Object', 'Pump']],
  ['PurchasePackage', 'Purchase', ['PurchasePackage', 'Purchase']],
  ['TourData', 'SCServiceGroup', ['TourData', 'Task', 'SCService2Call', 'SCService', 'SCServiceGroup']],
  ['TaskType', 'Task', []],
  ['Task', 'Task', []],
  ['Pump', 'Boiler', []],
])('leads from %s to %s along %j', (from, to, path) => {
  expect(findRelationPath(from, to)).toEqual(path);
});

it('runs on to the end of the chain when the target is not the end', () => {
  expect(findRelationPath('Task', 'SCService2Call', false)).toEqual([
    'Task',
    'SCService2Call',
    'SCService',
    'SCServiceGroup',
  ]);
  // The first chain that holds both names is used, and it ends at `Object`, though another one
  // leads on to described types such as `Pump`.
  expect(findRelationPath('Task', 'Object', false)).toEqual(['Task', 'Object']);
});
