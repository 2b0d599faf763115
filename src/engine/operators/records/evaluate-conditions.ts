import type { EntityRecord } from '../../../core/entities/entity-slice';
import type { FlowElement } from '../../../state/oxel/definitions/workflow-definitions';
import type { ProcessInstance } from '../../../state/oxel/instances';
import { workLevels } from '../../../state/oxel/work-levels';
import type { EngineRun } from '../run/engine-run';
import { lookupContext } from './lookup-context';

/** The flow that a gateway takes: the only one, else the first whose condition holds, else the default. */
export function evaluateConditions(
  run: EngineRun,
  process: ProcessInstance,
  flows: readonly FlowElement[],
  defaultFlow: FlowElement | null,
): FlowElement | null {
  if (flows.length === 1) return flows[0];
  return flows.find((flow) => holds(run, process, flow)) ?? defaultFlow;
}

function holds(run: EngineRun, process: ProcessInstance, { conditionExpression }: FlowElement): boolean {
  if (typeof conditionExpression !== 'object' || conditionExpression === null) return false;
  return run.world.isConditionTrue(conditionExpression, (entityName, property, quantified) =>
    getContextValue(run, process, entityName, property, quantified),
  );
}

/** What a name in a condition stands for while the process decides. */
export function getContextValue(
  run: EngineRun,
  process: ProcessInstance,
  entityName: string,
  property: string,
  quantified: boolean,
): unknown {
  if (entityName === 'Output') return ownProperty(process.lastTaskOutput, property);
  if (quantified) return recordsAround(run, process, entityName);
  const { instances, definitions } = run.state;
  const levels = workLevels(instances, definitions.rootElements, process.guid);
  return ownProperty(run.world.getRecordAt(levels, entityName), property);
}

function recordsAround(
  run: EngineRun,
  process: ProcessInstance,
  entityName: string,
): readonly EntityRecord[] {
  const { selectedEntityName, ...around } = lookupContext(run, process);
  const context =
    selectedEntityName === entityName ? { parentGuid: around.parentGuid } : { ...around, selectedEntityName };
  return run.world.getEntitiesByContext({ ...context, resolveList: true }, entityName);
}

function ownProperty(record: object | null | undefined, property: string): unknown {
  return record && Object.hasOwn(record, property) ? (record as Record<string, unknown>)[property] : null;
}
