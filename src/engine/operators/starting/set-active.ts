import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import {
  findActivity,
  findParentInstance,
  findProcess,
  type ProcessInstance,
} from '../../../state/oxel/instances';
import { isMessageStartEvent, type StartElement } from '../../definitions/events';
import { patchInstances } from '../run/change-instances';
import { type EngineRun, withState } from '../run/engine-run';
import { bringInFront, putOthersAway } from './lines-at-page';

/** Makes a process the one shown in its place. What a message has started comes before everything else instead. */
export function setActiveOperator(run: EngineRun, guid: string, start?: StartElement): EngineRun {
  const process = findProcess(run.state.instances, guid);
  if (!process) throw new Error('process that should be set active was not found');
  if (isMessageStartEvent(start)) return withState(run, { currentOverlayProcess: guid });
  if (guid === run.state.currentOverlayProcess) return showItself(run, guid);

  switch (process.$type) {
    case BpmnElementType.ParallelProcess:
    case BpmnElementType.EventSubProcess:
      return showBesideParent(run, process, start);
    case BpmnElementType.SubProcess:
      return showItself(hangOnCallActivity(run, process), guid);
    case BpmnElementType.Process:
      return showItself(takeMessageOver(withState(run, { currentProcess: guid }), guid), guid);
    default:
      return showItself(run, guid);
  }
}

/** What a message has started outlives the day that it belonged to, and goes on in the next one. */
function takeMessageOver(run: EngineRun, day: string): EngineRun {
  const { instances, currentOverlayProcess } = run.state;
  const started = findProcess(instances, currentOverlayProcess);
  return started && !findParentInstance(instances, started)
    ? patchInstances(run, { guid: started.guid, parentGuid: day })
    : run;
}

function showBesideParent(run: EngineRun, process: ProcessInstance, start?: StartElement): EngineRun {
  const parent = findParentInstance(run.state.instances, process);
  if (!parent) return run;
  const { guid } = process;
  const shown = bringInFront(parent, guid);
  if (!start) return patchInstances(run, shown);
  return patchInstances(run, {
    ...shown,
    parallelProcessesMap: { ...parent.parallelProcessesMap, [start.id]: guid },
    firedStartEvents: [...new Set(parent.firedStartEvents).add(start.id)],
  });
}

function hangOnCallActivity(run: EngineRun, process: ProcessInstance): EngineRun {
  const parent = findParentInstance(run.state.instances, process);
  const activity = findActivity(run.state.instances, parent?.currentActivity);
  return activity?.$type === BpmnElementType.CallActivity
    ? patchInstances(run, { guid: activity.guid, calledInstance: process.guid })
    : run;
}

/** Closes the parallel process that was shown in its place. */
function showItself(run: EngineRun, guid: string): EngineRun {
  return patchInstances(run, putOthersAway(guid));
}
