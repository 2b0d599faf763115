import { findActivities } from '../../state/oxel/current-process';
import { findElementDefinition, findRootElement } from '../../state/oxel/definitions/find-definition';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import {
  type ActivityInstance,
  begunSteps,
  findParentInstance,
  findProcess,
  type Instances,
  InstanceState,
} from '../../state/oxel/instances';
import { walkUp } from '../../state/oxel/process-chain';
import type { RecordName } from '../../storage/drafts/drafts';
import { recordsOfStep, typesOfWork } from './records-of-step';

/**
 * What was typed in a step that is done is there again until the workflow has added it to a record or sent it away, or the
 * technician has turned to another call. What takes the place of a value is there to be corrected, also where a till has got
 * it with the price.
 *
 * @param about the records that it was typed for
 * @param shown others that it is known by
 */
export function isUsedUp(
  step: ActivityInstance,
  about: readonly RecordName[],
  shown: string | undefined,
  instances: Instances,
  rootElements: RootElements,
): boolean {
  const around = walkUp(instances, step.guid);
  const isOver = around.some(({ impl, state }) => impl === 'call-process' && state !== InstanceState.ACTIVE);
  if (isOver || String(recordsOfStep(around, rootElements)) !== String(about)) return true;
  const known = [typesOfWork, about, shown].join().split(/[ ,]/);
  const uses: (string | undefined)[] = [];
  for (const other of stepsBehind(instances, step)) {
    uses.push(useOf(other, known, rootElements));
    // From there on the last output is that of another step.
    if (other.hasOutput) break;
  }
  return uses.includes('added') || (uses.includes('sent') && !uses.includes('put'));
}

/**
 * What a step does with what was typed before it: put it in place of a value, add it to one or begin so many rounds, or send
 * it to another system.
 */
function useOf(
  { id, calledElement }: ActivityInstance,
  known: readonly string[],
  rootElements: RootElements,
): 'put' | 'added' | 'sent' | undefined {
  const { entityName, entityField, data, Body } = findElementDefinition(rootElements, id)?.configs ?? {};
  if (JSON.stringify(Body)?.includes('Output.')) return 'sent';
  const rounds = findRootElement(rootElements, calledElement)?.loopCharacteristics;
  const text = JSON.stringify([data, rounds]);
  if (!text.includes('Output.')) return undefined;
  // Of other types another record may be chosen by the next time, such as a piece of material.
  const isPut = known.includes(String(entityName)) && !text.includes(`${entityName}.${entityField}`);
  return isPut ? 'put' : 'added';
}

/** With the steps of the processes that they have called, and those behind its own process, which hands on its output. */
function* stepsBehind(instances: Instances, step: ActivityInstance): Generator<ActivityInstance> {
  const process = findParentInstance(instances, step);
  if (!process) return;
  const steps = begunSteps(process);
  yield* withCalledSteps(instances, steps.slice(steps.indexOf(step.guid) + 1));
  const around = findParentInstance(instances, process);
  // A room for the same record is the same one each time.
  const caller = findActivities(instances, around ? begunSteps(around) : []).findLast(
    ({ calledInstance }) => calledInstance === process.guid,
  );
  if (caller) yield* stepsBehind(instances, caller);
}

function* withCalledSteps(instances: Instances, guids: readonly string[]): Generator<ActivityInstance> {
  for (const step of findActivities(instances, guids)) {
    yield step;
    const called = findProcess(instances, step.calledInstance);
    if (called) yield* withCalledSteps(instances, begunSteps(called));
  }
}
