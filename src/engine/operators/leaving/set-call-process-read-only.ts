import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { isDefined } from '../../../core/utility/values/type-tests';
import { isAttachedProcess } from '../../../state/oxel/attached-process';
import { type ProcessInstance, openProcesses } from '../../../state/oxel/instances';
import { patchInstances } from '../run/change-instances';
import { andThen, type EngineRun, type EngineStep } from '../run/engine-run';
import { asItWas } from '../starting/lines-at-page';

/**
 * Opens or closes call processes for work. What is opened goes on at once, also behind a side line: nothing else would
 * when the technician turns back to it.
 */
export function setCallProcessReadOnlyOperator(
  run: EngineRun,
  readOnlyMap: Readonly<Record<string, boolean>>,
): EngineRun {
  const changed = openProcesses(run.state.instances, 'call-process').filter(
    (process) => isToChange(process, readOnlyMap) && !isFinishingWork(run, process),
  );
  const patched = patchInstances(run, ...changed.map(({ guid }) => ({ guid, readOnly: readOnlyMap[guid] })));
  const opened = changed.filter(({ guid, readOnly }) => readOnly && isAttachedProcess(run.state, guid));
  return andThen(patched, ...opened.map(goOnBehindSideLine));
}

function goOnBehindSideLine(process: ProcessInstance): EngineStep {
  const parallelProcessesToActivate = [asItWas(process)];
  return { do: 'continue process', ctx: { guid: process.guid, parallelProcessesToActivate } };
}

/** One that is already as it should be is left alone: going on in it would run its current step again. */
function isToChange(
  { guid, readOnly }: ProcessInstance,
  readOnlyMap: Readonly<Record<string, boolean>>,
): boolean {
  return Object.hasOwn(readOnlyMap, guid) && readOnlyMap[guid] !== readOnly;
}

/**
 * The list of calls closes a call as soon as it is reported done. Whoever has just reported it still has the steps
 * behind the report before him, and a read-only process would not let him through.
 */
function isFinishingWork(run: EngineRun, { guid, entityId, readOnly }: ProcessInstance): boolean {
  if (readOnly || !isDefined(entityId)) return false;
  const status = Number(run.world.getRecord('Task', entityId)?.['Status'] ?? 0);
  return status >= EnumTaskStatus.task_status_06_done && isAttachedProcess(run.state, guid);
}
