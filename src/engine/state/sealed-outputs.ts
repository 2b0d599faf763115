import {
  findProcess,
  type InstancePatch,
  type Instances,
  isProcessInstance,
} from '../../state/oxel/instances';
import type { OxelEngineStateModel } from '../../state/oxel/oxel-engine-state';
import type { TaskOutput } from '../../state/oxel/task-output';

/** By the guids of their processes. */
export type TaskOutputs = Readonly<Record<string, TaskOutput>>;

/** They say how a step ended and name records, but tell nothing of them. */
const openFields: ReadonlySet<string> = new Set([
  'Type',
  'Id',
  'activeId',
  'readonly',
  'disabled',
  'Success',
  'CallId',
  'CallListItemId',
  'CallListItemType',
  'TriggerItemId',
  'TriggerItemType',
]);

/**
 * The state as it may lie readable on the device. What the steps of a process have left to those after them can be a
 * whole customer, or whatever was typed: that belongs in the encrypted database.
 */
export function withoutOutputs(state: unknown): unknown {
  const { instances } = (state ?? {}) as Partial<OxelEngineStateModel>;
  if (!instances) return state;
  const open = Object.values(instances).map((instance) =>
    isProcessInstance(instance) && instance.lastTaskOutput
      ? { ...instance, lastTaskOutput: openPartOf(instance.lastTaskOutput) }
      : instance,
  );
  return { ...(state as object), instances: Object.fromEntries(open.map((entry) => [entry.guid, entry])) };
}

/** The outputs that hold more than may lie open. */
export function sealedOutputs(instances: Instances): TaskOutputs {
  const outputs = Object.values(instances)
    .filter(isProcessInstance)
    .flatMap(({ guid, lastTaskOutput: output }) =>
      output && Object.keys(output).some((field) => !openFields.has(field)) ? [[guid, output]] : [],
    );
  return Object.fromEntries(outputs);
}

/** What puts the outputs back that still belong to the last step of their process. */
export function restoringPatches(outputs: TaskOutputs, instances: Instances): readonly InstancePatch[] {
  return Object.entries(outputs)
    .filter(([guid, output]) => {
      const left = findProcess(instances, guid)?.lastTaskOutput;
      return left && JSON.stringify(left) === JSON.stringify(openPartOf(output));
    })
    .map(([guid, lastTaskOutput]) => ({ guid, lastTaskOutput }));
}

function openPartOf(output: TaskOutput): TaskOutput {
  return Object.fromEntries(Object.entries(output).filter(([field]) => openFields.has(field)));
}
