import { inject, Injectable } from '@angular/core';
import { createSelector, Store } from '@ngxs/store';
import { distinctUntilChanged, type Observable } from 'rxjs';
import type { EntityId } from '../../core/entities/entity-slice';
import { SyncContext } from '../../core/entities/sync-context';
import { findActivities } from '../../state/oxel/current-process';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import { findElementDefinition } from '../../state/oxel/definitions/find-definition';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import {
  findActivity,
  type Instances,
  type ProcessInstance,
  openProcesses,
} from '../../state/oxel/instances';
import {
  selectInstances,
  selectOxelState,
  selectProcessChain,
  selectRootElements,
} from '../../state/oxel/oxel.selectors';
import { walkDown, walkUp } from '../../state/oxel/process-chain';
import { isBeside } from '../../state/oxel/work-levels';
import type { RecordsOfCustomers } from '../../storage/storage-records';

/** Tells which set of data the technician works on, by the processes that are open. */
@Injectable({ providedIn: 'root' })
export class SyncContextService {
  private readonly store = inject(Store);

  /** The present context at once, and then each change. */
  readonly activeSyncContext$: Observable<SyncContext> = this.store
    .select(selectActiveSyncContext)
    .pipe(distinctUntilChanged());

  getActiveSyncContext(): SyncContext {
    return this.store.selectSnapshot(selectActiveSyncContext);
  }

  /** The context that a process takes its records from, whether it is at hand or not. */
  getContextOf({ guid }: Pick<ProcessInstance, 'guid'>): SyncContext {
    const instances = this.store.selectSnapshot(selectInstances);
    const rootElements = this.store.selectSnapshot(selectRootElements);
    const path = walkUp(instances, guid);
    // What is open in the day says nothing of a line beside it.
    const line = isBeside(path[1]) ? path.slice(1) : path;
    return getSyncContextFromProcesses(line, instances, rootElements);
  }

  /** The calls that are open for a customer, at hand or not: they may be none of the day's. */
  getCallsOfCustomers(): EntityId[] {
    return this.getOpenForCustomers('call-process');
  }

  /** The customers whom somebody works for, and those calls, by their types. */
  getRecordsOfCustomers(): RecordsOfCustomers {
    return {
      Customer: this.getOpenForCustomers('customer-base-process'),
      Task: this.getCallsOfCustomers(),
    };
  }

  private getOpenForCustomers(kind: string): EntityId[] {
    return openProcesses(this.store.selectSnapshot(selectInstances), kind)
      .filter((process) => this.getContextOf(process) === SyncContext.CustomerBase)
      .flatMap(({ entityId }) => entityId ?? []);
  }
}

/** What a message has started fetches its records before it has a screen to show them on. */
const selectActiveSyncContext = createSelector(
  [selectOxelState, selectProcessChain()],
  ({ instances, definitions, currentOverlayProcess }, chain) => {
    const ofMessage = walkDown(instances, currentOverlayProcess);
    const step = findActivity(instances, ofMessage.at(-1)?.currentActivity);
    const isFetching = step?.$type === BpmnElementType.ServiceTask;
    return getSyncContextFromProcesses(isFetching ? ofMessage : chain, instances, definitions.rootElements);
  },
);

/**
 * The outermost process that asks for a context decides; the screen open in it comes before its own kind. The pool asks
 * for none while the technician works on a call that he has taken from it.
 */
export function getSyncContextFromProcesses(
  chain: readonly ProcessInstance[],
  instances: Instances,
  rootElements: RootElements,
): SyncContext {
  for (const [at, process] of chain.entries()) {
    const context =
      contextOfTask[currentTask(process, instances, rootElements)] ?? contextOfProcess[process.impl];
    const isLeft = context === SyncContext.CallPool && isWorkOnTakenCall(chain.slice(at), instances);
    if (context && !isLeft) return context;
  }
  const isChoosing = chain.some((process) => currentTask(process, instances, rootElements) === 'call-list');
  return contextOfCall(chain, isChoosing) ?? SyncContext.Default;
}

/**
 * Work on a call that was fetched for it goes on among the data that it came with. Outside of its process that ends where he
 * looks for another one: a list of calls shows those of the day.
 */
function contextOfCall(chain: readonly ProcessInstance[], isChoosing: boolean): SyncContext | undefined {
  const chosen = chain.flatMap(({ chosen = [] }) => chosen).filter(({ entityName }) => entityName === 'Task');
  const inProcess = chain.findLast(({ impl }) => impl === 'call-process')?.entityId;
  const callNr = inProcess ?? (isChoosing ? null : chosen.at(-1)?.entityId);
  return chosen.find(({ entityId }) => entityId === callNr)?.syncContext;
}

const contextOfProcess: Readonly<Record<string, SyncContext | undefined>> = {
  'call-pool-process': SyncContext.CallPool,
  'customer-base-process': SyncContext.CustomerBase,
};

const contextOfTask: Readonly<Record<string, SyncContext | undefined>> = {
  'customer-list': SyncContext.CustomerList,
  // The server gives a call that is none of the day's only there.
  'load-call-by-id': SyncContext.CustomerBase,
};

/** In the pool the step that reports the state of a call is done once the server has given the call to the technician. */
function isWorkOnTakenCall(inPool: readonly ProcessInstance[], instances: Instances): boolean {
  const steps = inPool.flatMap((process) => findActivities(instances, process.completedActivityGuids));
  return (
    inPool.some(({ impl }) => impl === 'call-process') && steps.some(({ impl }) => impl === 'set-call-state')
  );
}

function currentTask(process: ProcessInstance, instances: Instances, rootElements: RootElements): string {
  const activity = findActivity(instances, process.currentActivity);
  const definition = activity && findElementDefinition(rootElements, activity.id);
  return (definition && 'impl' in definition && definition.impl) || '';
}
