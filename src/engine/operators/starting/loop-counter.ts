import { findRootElement } from '../../../state/oxel/definitions/find-definition';
import type { ProcessDefinition } from '../../../state/oxel/definitions/workflow-definitions';
import { findParentInstance, findProcess, type ProcessInstance } from '../../../state/oxel/instances';
import { lookupContext } from '../records/lookup-context';
import { patchInstances } from '../run/change-instances';
import type { EngineRun } from '../run/engine-run';

/** Gives a round of a loop its number. The first round settles how many there will be. */
export function loopCounterOperator(run: EngineRun, guid: string): EngineRun {
  const process = findProcess(run.state.instances, guid);
  if (!process) throw new Error('process instance not found on loop counter');
  const definition = findRootElement(run.state.definitions.rootElements, process.id);
  if (!definition) throw new Error('process definition not found on loop counter');
  const parent = findParentInstance(run.state.instances, process);
  if (!parent) throw new Error('parent process not found on loop counter');

  const execution = parent.multiInstanceExecutions[definition.id] ?? {
    nrOfInstances: getLoopCount(run, process, definition),
    nrOfCompletedInstances: 0,
  };
  return patchInstances(
    run,
    {
      guid: parent.guid,
      multiInstanceExecutions: { ...parent.multiInstanceExecutions, [definition.id]: execution },
    },
    { guid, loopCounter: execution.nrOfCompletedInstances },
  );
}

/** The number at the start of the rendered text; a loop without a readable one runs once. */
function getLoopCount(run: EngineRun, process: ProcessInstance, definition: ProcessDefinition): number {
  const text = definition.loopCharacteristics?.loopCardinality?.body;
  if (text == null) return 1;
  const rendered = run.world.renderText(text, lookupContext(run, process), process.lastTaskOutput ?? null);
  const count = Number.parseInt(rendered, 10);
  return Number.isNaN(count) ? 1 : count;
}
