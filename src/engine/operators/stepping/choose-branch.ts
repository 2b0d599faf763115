import { findFlowElement, findRootElement } from '../../../state/oxel/definitions/find-definition';
import type { FlowElement } from '../../../state/oxel/definitions/workflow-definitions';
import { findActivity, findParentInstance } from '../../../state/oxel/instances';
import { buildActivityPath } from '../../paths/build-activity-path';
import { evaluateConditions } from '../records/evaluate-conditions';
import { replaceInstances } from '../run/change-instances';
import { type EngineRun, type StepOf, andThen } from '../run/engine-run';
import { OxelEngineError, OxelEngineErrorText } from '../run/oxel-engine-error';

/** Lets an exclusive gateway choose, and lays the rest of the process out anew behind its choice. */
export function exclusiveGatewayOperator(run: EngineRun, { guid }: StepOf<'choose branch'>): EngineRun {
  const gateway = findActivity(run.state.instances, guid);
  const process = findParentInstance(run.state.instances, gateway);
  if (!gateway || !process) {
    throw new OxelEngineError(OxelEngineErrorText.HandleGateway_ParentProcessNotAvailable);
  }
  const definition = findRootElement(run.state.definitions.rootElements, process.id);
  const element = findFlowElement(definition, gateway.id);
  const flows = (element?.outgoing ?? [])
    .map((id) => findFlowElement(definition, id))
    .filter((flow) => flow !== null);
  const chosen = orDeadEnd(gateway.id, () =>
    evaluateConditions(run, process, flows, findFlowElement(definition, element?.default)),
  );

  const branch = buildActivityPath(run.state.definitions.rootElements, process, chosen.targetRef ?? '');
  const pendingActivityGuids = branch.map((activity) => activity.guid);
  const laidOut = replaceInstances(run, process.pendingActivityGuids, [
    { ...process, pendingActivityGuids },
    ...branch,
  ]);
  return andThen(laidOut, { do: 'finish activity', guid });
}

/** A condition that can't be decided leaves no way on either: the default might be the wrong one. */
function orDeadEnd(gatewayId: string, choose: () => FlowElement | null): FlowElement {
  let reason: string | undefined;
  try {
    const chosen = choose();
    if (chosen) return chosen;
  } catch (error) {
    reason = error instanceof Error ? error.message : String(error);
  }
  throw new OxelEngineError(OxelEngineErrorText.HandleGateway_NoValidCondition, gatewayId, reason);
}
