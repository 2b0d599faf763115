import { isDefined } from '../../core/utility/values/type-tests';
import { listConditionProperties } from '../../expressions/conditions/list-condition-properties';
import { begunSteps, findActivities } from '../../state/oxel/current-process';
import { BpmnElementType } from '../../state/oxel/definitions/bpmn-element-type';
import {
  findElementDefinition,
  findFlowElement,
  findRootElement,
  findRootElementHolding,
} from '../../state/oxel/definitions/find-definition';
import type { RootElements } from '../../state/oxel/definitions/workflow-definitions';
import {
  type ActivityInstance,
  findParentInstance,
  findProcess,
  type Instances,
} from '../../state/oxel/instances';

/**
 * What was typed is used up once anything but a screen reads it, be it by way of a screen that hands it on, or once it has
 * chosen the way: the next entry begins with nothing. Whoever only looks something up, or does anything else meanwhile, goes
 * on with it.
 */
export function isUsedUp(
  step: ActivityInstance,
  outputIds: readonly string[],
  instances: Instances,
  rootElements: RootElements,
): boolean {
  const behind = stepsBehind(instances, step);
  // From there on the last output is that of another step.
  const next = behind.findIndex((other) => other.hasOutput && !readsOutput(rootElements, other));
  return behind
    .slice(0, next < 0 ? undefined : next)
    .some((other, at) =>
      other.$type === BpmnElementType.ExclusiveGateway
        ? isChosenBy(outputIds, rootElements, other.id, behind[at + 1]?.id)
        : other.$type !== BpmnElementType.UserTask && readsOutput(rootElements, other),
    );
}

/** With the steps of the processes that they have called. */
function stepsBehind(instances: Instances, step: ActivityInstance): readonly ActivityInstance[] {
  const process = findParentInstance(instances, step);
  const steps = process ? begunSteps(process) : [];
  return withCalledSteps(instances, steps.slice(steps.indexOf(step.guid) + 1));
}

function withCalledSteps(instances: Instances, guids: readonly string[]): readonly ActivityInstance[] {
  return findActivities(instances, guids).flatMap((step) => {
    const called = findProcess(instances, step.calledInstance);
    return [step, ...(called ? withCalledSteps(instances, begunSteps(called)) : [])];
  });
}

/** Its texts name the last output, one of its conditions does, or the number of rounds that it begins. */
function readsOutput(rootElements: RootElements, { id, calledElement }: ActivityInstance): boolean {
  const rounds = findRootElement(rootElements, calledElement)?.loopCharacteristics;
  return /\bOutput\.|"Output"/.test(JSON.stringify([findElementDefinition(rootElements, id), rounds]));
}

/** The default way is taken when no condition holds, so all of them have chosen it. */
function isChosenBy(
  outputIds: readonly string[],
  rootElements: RootElements,
  gatewayId: string,
  nextId: string | undefined,
): boolean {
  const process = findRootElementHolding(rootElements, gatewayId);
  const flows = (findFlowElement(process, gatewayId)?.outgoing ?? [])
    .map((id) => findFlowElement(process, id))
    .filter(isDefined);
  const taken = flows.find(({ targetRef }) => targetRef === nextId);
  const deciding = taken?.conditionExpression ? [taken] : taken ? flows : [];
  return deciding
    .flatMap(({ conditionExpression }) => listConditionProperties(conditionExpression ?? null))
    .some(({ e, p }) => e === 'Output' && outputIds.includes(p));
}
