import type { EntityId } from '../../../core/entities/entity-slice';
import { type ContextEntity, type ProcessInstance, processesIn } from '../../../state/oxel/instances';
import { patchInstances } from '../run/change-instances';
import type { EngineRun } from '../run/engine-run';
import { mainEntityOf } from './process-records';

interface Renumbered {
  readonly entityName: string;
  readonly from: EntityId;
  readonly to: EntityId;
}

/** Whatever works on a record, or has chosen it for the steps to come, goes on with it under its new number. */
export function renumberRecordOperator(run: EngineRun, { entityName, from, to }: Renumbered): EngineRun {
  const worksOnIt = (process: ProcessInstance) =>
    process.entityId === from && mainEntityOf(run, process) === entityName;
  const hasChosenIt = ({ lastTaskOutput: output }: ProcessInstance) =>
    output?.activeId === from && output.activeEntity === entityName;
  const isIt = (record: ContextEntity) => record.entityName === entityName && record.entityId === from;
  const patches = processesIn(run.state.instances).map((process) => ({
    guid: process.guid,
    ...(worksOnIt(process) && { entityId: to }),
    ...(process.chosen?.some(isIt) && {
      chosen: process.chosen.map((record) => (isIt(record) ? { ...record, entityId: to } : record)),
    }),
    ...(hasChosenIt(process) && { lastTaskOutput: { ...process.lastTaskOutput, activeId: to } }),
  }));
  return patchInstances(run, ...patches);
}
