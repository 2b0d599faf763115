import { SyncContext } from '../../core/entities/sync-context';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import type { Instances, ProcessInstance } from '../../state/oxel/instances';
import { getSyncContextFromProcesses } from './sync-context.service';

const process = (impl: string, currentActivity: string | null = null) =>
  ({ impl, currentActivity }) as ProcessInstance;

const rootElements = {
  Root: {
    id: 'Root',
    flowElements: { List: { id: 'List', impl: 'customer-list' }, Map: { id: 'Map', impl: 'map' } },
  },
} as unknown as RootElements;
const instances = { a: { guid: 'a', id: 'List' }, b: { guid: 'b', id: 'Map' } } as unknown as Instances;

it.each([
  ['no process', [], SyncContext.Default],
  ['the call pool', [process('root-process'), process('call-pool-process', 'b')], SyncContext.CallPool],
  ['the customer list in it', [process('call-pool-process', 'a')], SyncContext.CustomerList],
  [
    'a customer opened from the call pool',
    [process('call-pool-process'), process('customer-base-process')],
    SyncContext.CallPool,
  ],
  ['a call', [process('root-process', 'b'), process('call-process')], SyncContext.Default],
])('finds the context of %s', (_what, chain, context) => {
  expect(getSyncContextFromProcesses(chain, instances, rootElements)).toBe(context);
});
