import {
  findProcess,
  type InstancePatch,
  type Instances,
  isProcessInstance,
  processesIn,
} from '../../state/oxel/instances';
import type { OxelEngineStateModel } from '../../state/oxel/oxel-engine-state';
import type { TaskOutput } from '../../state/oxel/task-output';

/** By the guids of their processes. */
export type TaskOutputs = Readonly<Record<string, TaskOutput>>;

/** By the guids of their processes, too. */
export type Titles = Readonly<Record<string, string>>;

/** They say how a step ended and name records, but tell nothing of them. */
const openFields: ReadonlySet<string> = new Set([
  'Type',
  'Id',
  'activeId',
  'activeEntity',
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
 * whole customer, or whatever was typed, and its title a name and an address: that belongs in the encrypted database.
 */
export function withoutSealed(state: unknown): unknown {
  const { instances } = (state ?? {}) as Partial<OxelEngineStateModel>;
  if (!instances) return state;
  const open = Object.values(instances).map((instance) => {
    if (!isProcessInstance(instance)) return instance;
    const { title: _sealed, ...open } = instance;
    return open.lastTaskOutput ? { ...open, lastTaskOutput: openPartOf(open.lastTaskOutput) } : open;
  });
  return { ...(state as object), instances: Object.fromEntries(open.map((entry) => [entry.guid, entry])) };
}

/** The outputs that hold more than may lie open. */
export function sealedOutputs(instances: Instances): TaskOutputs {
  const outputs = processesIn(instances).flatMap(({ guid, lastTaskOutput: output }) =>
    output && Object.keys(output).some((field) => !openFields.has(field)) ? [[guid, output]] : [],
  );
  return Object.fromEntries(outputs);
}

export function sealedTitles(instances: Instances): Titles {
  const titled = processesIn(instances);
  return Object.fromEntries(titled.flatMap(({ guid, title }) => (title ? [[guid, title]] : [])));
}

/** What puts the titles back, but for those that a screen has given anew. */
export function titlePatches(titles: Titles, instances: Instances): readonly InstancePatch[] {
  return Object.entries(titles)
    .filter(([guid]) => findProcess(instances, guid)?.title === undefined)
    .map(([guid, title]) => ({ guid, title }));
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
