import { isAttachedProcess } from '../../../state/oxel/attached-process';
import { findParentInstance, type ProcessInstance } from '../../../state/oxel/instances';
import { walkUp } from '../../../state/oxel/process-chain';
import { isBeside } from '../../../state/oxel/work-levels';
import { leaveProcess } from '../leaving/cancel-process';
import { giveScreenBack } from '../leaving/finish-process';
import { patchInstances } from '../run/change-instances';
import { andThen, type EngineRun, type StepOf, withState } from '../run/engine-run';
import { bringInFront } from './lines-at-page';

/**
 * Whoever opens a call that he has open already comes back to it as he left it: from a message, the menu, or the calls of
 * its customer. What has led him there is over. In his own line he takes it along from the one beside it that he has it
 * open in. Null where he has it open nowhere else, and inside of another call: that would be left in the middle of a step.
 */
export function leadBack(
  run: EngineRun,
  openCalls: readonly ProcessInstance[],
  step: StepOf<'start process'>,
): EngineRun | null {
  const { instances } = run.state;
  const path = walkUp(instances, step.ctx.parentGuid);
  const innermost = path.findLastIndex(({ impl }) => impl === 'call-process');
  const asking = path.at(-1);
  if (asking?.cancelable && openCalls.includes(path[innermost]) && path[innermost + 1] === asking)
    return leaveProcess(run, asking);
  if (path.slice(0, innermost + 1).some(isBeside)) return null;

  const beneath = endLineBeside(run, path);
  const { state } = beneath ?? run;
  const open = openCalls.find(({ guid, workTimestamp }) => workTimestamp && isAttachedProcess(state, guid));
  if (!open) return null;
  if (beneath) return bringToFront(beneath, open);
  const pathToOpen = walkUp(instances, open.guid);
  const isInCall = pathToOpen.some((process) => process !== open && process.impl === 'call-process');
  const freed = isInCall ? null : endLineBeside(run, pathToOpen);
  return freed && andThen(freed, step);
}

/** The work without what a message or the menu has started beside it; null in its own line. */
function endLineBeside(run: EngineRun, path: readonly ProcessInstance[]): EngineRun | null {
  const { instances, currentOverlayProcess } = run.state;
  if (path.some(({ guid }) => guid === currentOverlayProcess)) {
    return withState(run, { currentOverlayProcess: undefined });
  }
  const line = path.find(isBeside);
  const parent = findParentInstance(instances, line);
  return line && parent ? giveScreenBack(run, line, parent) : null;
}

function bringToFront(run: EngineRun, { guid }: ProcessInstance): EngineRun {
  const path = walkUp(run.state.instances, guid);
  const shown = path.slice(1).map((inner, at) => bringInFront(path[at], isBeside(inner) ? inner.guid : ''));
  return patchInstances(run, ...shown);
}
