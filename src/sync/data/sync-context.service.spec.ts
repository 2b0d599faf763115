import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore, State, Store } from '@ngxs/store';
import { SyncContext } from '../../core/entities/sync-context';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import type { Instances, ProcessInstance } from '../../state/oxel/instances';
import { oxelEngineDefaults, OxelStateToken } from '../../state/oxel/oxel-engine-state';
import { getSyncContextFromProcesses, SyncContextService } from './sync-context.service';

const process = (
  impl: string,
  currentActivity: string | null = null,
  ...completedActivityGuids: readonly string[]
) =>
  ({ impl, currentActivity, completedActivityGuids, pendingActivityGuids: [] }) as unknown as ProcessInstance;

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

@State({ name: OxelStateToken, defaults: oxelEngineDefaults })
@Injectable()
class EngineState {}

it('goes by what a message has opened over the page, which fetches its call whatever lies below', () => {
  TestBed.configureTestingModule({ providers: [provideStore([EngineState])] });
  const store = TestBed.inject(Store);
  const fetching = { flowElements: { Fetch: { id: 'Fetch', impl: 'load-call-by-id' } } };
  const shown = (guid: string, impl: string, activity: string) => ({
    [guid]: { ...process(impl, activity), guid, $type: 'bpmn:SubProcess' },
    [activity]: { guid: activity, parentGuid: guid, id: activity, $type: 'bpmn:ServiceTask' },
  });
  const oxel = {
    ...oxelEngineDefaults,
    definitions: { rootElements: { Root: fetching } },
    instances: { ...shown('pool', 'call-pool-process', 'List'), ...shown('urgent', '', 'Fetch') },
    currentProcess: 'pool',
  };
  const contextWith = (currentOverlayProcess?: string) => {
    store.reset({ oxel: { ...oxel, currentOverlayProcess } });
    return TestBed.inject(SyncContextService).getActiveSyncContext();
  };
  expect([contextWith(), contextWith('urgent')]).toEqual([SyncContext.CallPool, SyncContext.CustomerBase]);
});
