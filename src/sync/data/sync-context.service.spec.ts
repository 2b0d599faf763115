import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { SyncContext } from '../../core/entities/sync-context';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import type { Instances, ProcessInstance } from '../../state/oxel/instances';
import { oxelEngineDefaults } from '../../state/oxel/oxel-engine-state';
import { EngineStateFake } from './engine-state.fixture';
import { getSyncContextFromProcesses, SyncContextService } from './sync-context.service';

const process = (
  impl: string,
  currentActivity: string | null = null,
  ...completedActivityGuids: readonly string[]
) => ({ impl, currentActivity, completedActivityGuids }) as unknown as ProcessInstance;

/** A tour behind a customer's door. */
const tourWithFetched = (currentActivity: string) => ({
  ...process('tour-process', currentActivity),
  chosen: [{ entityName: 'Task', entityId: 28, syncContext: SyncContext.CustomerBase }],
});

const rootElements = {
  Root: {
    id: 'Root',
    flowElements: {
      List: { id: 'List', impl: 'customer-list' },
      Map: { id: 'Map', impl: 'map' },
      Calls: { id: 'Calls', impl: 'call-list' },
    },
  },
} as unknown as RootElements;
const instances = {
  a: { guid: 'a', id: 'List' },
  b: { guid: 'b', id: 'Map' },
  calls: { guid: 'calls', id: 'Calls' },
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
  ['what follows a call that was fetched', [tourWithFetched('b')], SyncContext.CustomerBase],
  ['the list of calls behind that', [tourWithFetched('calls')], SyncContext.Default],
  ['a call', [process('root-process', 'b'), process('call-process')], SyncContext.Default],
])('finds the context of %s', (_what, chain, context) => {
  expect(getSyncContextFromProcesses(chain, instances, rootElements)).toBe(context);
});

it('names the customers whom somebody works for, and their calls', () => {
  TestBed.configureTestingModule({ providers: [provideStore([EngineStateFake])] });
  const open = (guid: string, impl: string, parentGuid: string, entityId: number, state = 1) => ({
    ...{ guid, impl, parentGuid, entityId, state },
    ...{ currentActivity: null, completedActivityGuids: [], pendingActivityGuids: [] },
  });
  const instances = {
    own: open('own', 'call-process', '', 17),
    earlier: open('earlier', 'customer-base-process', '', 502, 2),
    customer: open('customer', 'customer-base-process', 'own', 503),
    visit: open('visit', 'call-process', 'customer', 18),
  };
  TestBed.inject(Store).reset({ oxel: { ...oxelEngineDefaults, instances } });
  const records = TestBed.inject(SyncContextService).getRecordsOfCustomers();
  expect(records).toEqual({ Customer: [503], Task: [18] });
});

it('is that of what a message has started as soon as that fetches its records', () => {
  TestBed.configureTestingModule({ providers: [provideStore([EngineStateFake])] });
  const store = TestBed.inject(Store);
  const pool = { ...process('call-pool-process'), guid: 'pool', pendingActivityGuids: [] };
  const urgent = {
    ...process('container-process', 'load'),
    guid: 'urgent',
    id: 'Root',
    pendingActivityGuids: [],
  };
  const load = { guid: 'load', id: 'Load', $type: 'bpmn:ServiceTask' };
  const definitions = {
    rootElements: { Root: { flowElements: { Load: { id: 'Load', impl: 'load-call-by-id' } } } },
  };
  const oxel = {
    ...oxelEngineDefaults,
    definitions,
    instances: { pool, urgent, load },
    currentProcess: 'pool',
  };
  const service = TestBed.inject(SyncContextService);
  store.reset({ oxel });
  expect(service.getActiveSyncContext()).toBe(SyncContext.CallPool);
  store.reset({ oxel: { ...oxel, currentOverlayProcess: 'urgent' } });
  expect(service.getActiveSyncContext()).toBe(SyncContext.CustomerBase);
});
