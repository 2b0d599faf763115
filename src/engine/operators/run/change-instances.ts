import { findInstance, type Instance, type InstancePatch } from '../../../state/oxel/instances';
import { type EngineRun, withState } from './engine-run';

/** Lays the given fields over the instances; a guid that isn't there changes nothing. */
export function patchInstances(run: EngineRun, ...patches: InstancePatch[]): EngineRun {
  // The map is copied for every change, so what changes nothing is left out.
  const effective = patches.filter((patch) => changes(findInstance(run.state.instances, patch.guid), patch));
  if (effective.length === 0) return run;
  const instances: Record<string, Instance> = { ...run.state.instances };
  for (const patch of effective) instances[patch.guid] = { ...instances[patch.guid], ...patch };
  return withState(run, { instances });
}

export function putInstances(run: EngineRun, ...added: Instance[]): EngineRun {
  return replaceInstances(run, [], added);
}

export function deleteInstances(run: EngineRun, ...guids: string[]): EngineRun {
  return guids.length ? replaceInstances(run, guids, []) : run;
}

export function replaceInstances(
  run: EngineRun,
  deleted: readonly string[],
  added: readonly Instance[],
): EngineRun {
  const instances: Record<string, Instance> = { ...run.state.instances };
  for (const guid of deleted) delete instances[guid];
  for (const instance of added) instances[instance.guid] = instance;
  return withState(run, { instances });
}

function changes(instance: Instance | null, patch: InstancePatch): boolean {
  if (!instance) return false;
  const before: InstancePatch = instance;
  return Object.keys(patch).some((field) => {
    const key = field as keyof InstancePatch;
    return before[key] !== patch[key];
  });
}
