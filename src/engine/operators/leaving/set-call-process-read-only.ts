import { findCurrentProcess } from '../../../state/oxel/current-process';
import { InstanceState, isProcessInstance, type ProcessInstance } from '../../../state/oxel/instances';
import { patchInstances } from '../run/change-instances';
import { type EngineRun, andThen } from '../run/engine-run';

/** Opens or closes call processes for work, by the number of their call; the one shown goes on at once. */
export function setCallProcessReadOnlyOperator(
  run: EngineRun,
  readOnlyMap: Readonly<Record<string, boolean>>,
): EngineRun {
  const changed = Object.values(run.state.instances)
    .filter(isProcessInstance)
    .filter((process) => process.impl === 'call-process' && isToChange(process, readOnlyMap));
  const patched = patchInstances(
    run,
    ...changed.map(({ guid, entityId }) => ({ guid, readOnly: readOnlyMap[String(entityId)] })),
  );
  const shown = findCurrentProcess(run.state);
  return shown && changed.includes(shown)
    ? andThen(patched, { do: 'continue process', ctx: { guid: shown.guid, readOnly: !shown.readOnly } })
    : patched;
}

/**
 * A finished process stays closed. One that is already as it should be is left alone: going on in it would run its
 * current step again.
 */
function isToChange(
  { entityId, readOnly, state }: ProcessInstance,
  readOnlyMap: Readonly<Record<string, boolean>>,
): boolean {
  if (state !== InstanceState.ACTIVE) return false;
  return (
    entityId != null && Object.hasOwn(readOnlyMap, entityId) && readOnlyMap[String(entityId)] !== readOnly
  );
}
