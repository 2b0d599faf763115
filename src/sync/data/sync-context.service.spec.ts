import { SyncContext } from '../../core/entities/sync-context';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import type { Instances, ProcessInstance } from '../../state/oxel/instances';
import { getSyncContextFromProcesses } from './sync-context.service';

const process = (
  impl: string,
  currentActivity: string | null = null,
  ...completedActivityGuids: readonly string[]
) => ({ impl, currentActivity, completedActivityGuids }) as unknown as ProcessInstance;

const rootElements = {
  Root: {
    id: 'Root',
    flowElements: { List: { id: 'List', impl: 'customer-list' }, Map: { id: 'Map', impl: 'map' } },
  },
} as unknown as RootElements;
const instances = {
  a: { guid: 'a', id: 'List' },
  b: { guid: 'b', id: 'Map' },
  taken: { guid: 'taken', impl: 'set-call-state' },
} as unknown as Instances;

it.each([
  ['no process', [], SyncContext.Default],
  ['the call pool', [process('root-process'), process('call-pool-process', 'b')], SyncContext.CallPool],
  ['the customer list in it', [process('call-pool-process', 'a')], SyncContext.CustomerList],
  [
    'a customer opened from the call pool',
    [process('call-pool-process'), process('customer-base-process')],
    SyncContext.CallPool,
  ],
  [
    'a call of the pool that is only looked at',
    [process('call-pool-process'), process('call-process')],
    SyncContext.CallPool,
  ],
  [
    'a call taken from the pool',
    [process('call-pool-process', null, 'taken'), process('call-process')],
    SyncContext.Default,
  ],
  [
    'a call of the pool that was taken in its process',
    [process('call-pool-process'), process('call-process', null, 'taken'), process('container-process')],
    SyncContext.Default,
  ],
  [
    'the customer of a call taken from the pool',
    [process('call-pool-process', null, 'taken'), process('call-process'), process('customer-base-process')],
    SyncContext.CustomerBase,
  ],
  ['the pool again', [process('call-pool-process', 'b', 'taken')], SyncContext.CallPool],
  ['a call', [process('root-process', 'b'), process('call-process')], SyncContext.Default],
])('finds the context of %s', (_what, chain, context) => {
  expect(getSyncContextFromProcesses(chain, instances, rootElements)).toBe(context);
});
