import { findCurrentActivity, findCurrentProcess } from '../../../state/oxel/current-process';
import { InstanceState } from '../../../state/oxel/instances';
import type { EngineRun, EngineStep } from '../run/engine-run';

/**
 * A process comes to its end also while the technician does something else in its place. It is closed as soon as it is
 * shown again.
 */
export function endWhatIsOver({ state }: EngineRun): EngineStep[] {
  const { instances, currentProcess, currentOverlayProcess } = state;
  const shown = [currentOverlayProcess, currentProcess].map((guid) =>
    findCurrentProcess({ instances, currentProcess: guid }),
  );
  const over = shown.find(
    (process) =>
      process?.state === InstanceState.ACTIVE &&
      !process.readOnly &&
      findCurrentActivity(instances, process)?.state !== InstanceState.ACTIVE,
  );
  return over ? [{ do: 'start next', guid: over.guid }] : [];
}
