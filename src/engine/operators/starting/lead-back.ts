import { isAttachedProcess } from '../../../state/oxel/attached-process';
import { findParentInstance, type ProcessInstance } from '../../../state/oxel/instances';
import { walkUp } from '../../../state/oxel/process-chain';
import { isBeside } from '../../../state/oxel/work-levels';
import { giveScreenBack } from '../leaving/finish-process';
import { patchInstances } from '../run/change-instances';
import { andThen, type EngineRun, withState } from '../run/engine-run';

/**
 * Whoever opens a call that he has open already comes back to it as he left it: from a message, the menu, or the calls of
 * its customer. What has led him there is over. Null where he has it open nowhere else.
 */
export function leadBack(
  run: EngineRun,
  openCalls: readonly ProcessInstance[],
  parentGuid: string | undefined,
): EngineRun | null {
  const path = walkUp(run.state.instances, parentGuid);
  const inside = path.find((_, at) => openCalls.includes(path[at - 1]));
  if (inside) return andThen(run, { do: 'finish process', guid: inside.guid, deleteInstance: false });

  const beneath = endLineBeside(run, path);
  const open = openCalls.find(
    ({ guid, workTimestamp }) => beneath && workTimestamp && isAttachedProcess(beneath.state, guid),
  );
  return beneath && open ? bringToFront(beneath, open) : null;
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
  const shown = path.slice(1).map((inner, at) => ({
    guid: path[at].guid,
    activeParallelProcess: isBeside(inner) ? inner.guid : '',
  }));
  return patchInstances(run, ...shown);
}
