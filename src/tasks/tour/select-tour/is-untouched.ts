import { max, min } from 'date-fns';
import { isDefined } from '../../../core/utility/values/type-tests';
import { toTaskName } from '../../../engine/definitions/task-name';
import { BpmnElementType } from '../../../state/oxel/definitions/bpmn-element-type';
import {
  type ActivityInstance,
  findActivity,
  type Instances,
  isProcessInstance,
  type ProcessInstance,
} from '../../../state/oxel/instances';
import { walkUp } from '../../../state/oxel/process-chain';
import { isBeside } from '../../../state/oxel/work-levels';

/**
 * Whether the tour is as it was when it was chosen: the technician stands at the first screen behind the choice, and has
 * reported nothing since. Many workflows never report that work begins. Whoever does something beside his tour does it
 * undisturbed, and gets no further in the tour by it.
 *
 * @param chain the processes shown, one inside the other
 */
export function isUntouched(
  instances: Instances,
  chain: readonly ProcessInstance[],
  lastReport: Date | null,
): boolean {
  const steps = Object.values(instances).filter((instance) => !isProcessInstance(instance));
  const chosenAt = timeOfChoice(steps, chain);
  const shown = findActivity(instances, chain.at(-1)?.currentActivity);
  if (!chosenAt || !shown || !isScreen(shown) || chain.some(isBeside)) return false;
  if (lastReport && lastReport >= chosenAt) return false;
  return steps
    .filter((step) => isScreen(step) && step.startTimestamp && step.startTimestamp >= chosenAt)
    .filter((screen) => !walkUp(instances, screen.guid).some(isBeside))
    .every(({ id, parentGuid }) => id === shown.id && parentGuid === shown.parentGuid);
}

/** Null while the workflow hasn't come to it. Whoever is back in the process of his tour began that earlier. */
function timeOfChoice(steps: readonly ActivityInstance[], chain: readonly ProcessInstance[]): Date | null {
  const choices = steps
    .filter(({ impl }) => toTaskName(impl) === 'select-tour')
    .map(({ endTimestamp }) => endTimestamp)
    .filter(isDefined);
  const begun = chain
    .filter(({ impl }) => impl === 'tour-process')
    .map(({ startTimestamp }) => startTimestamp);
  return choices.length ? min([max(choices), ...begun]) : null;
}

function isScreen({ $type }: ActivityInstance): boolean {
  return $type === BpmnElementType.UserTask;
}
