import {
  findInstance,
  type Instance,
  type InstancePatch,
  type Instances,
} from '../../../state/oxel/instances';
import { type EngineRun, withState } from './engine-run';

/** Lays the given fields over the instances; a guid that isn't there changes nothing. */
export function patchInstances(run: EngineRun, ...patches: InstancePatch[]): EngineRun {
  const instances: Record<string, Instance> = { ...run.state.instances };
  for (const patch of patches) {
    const instance = findInstance(instances, patch.guid);
    if (instance) instances[patch.guid] = { ...instance, ...patch };
  }
  return withState(run, { instances });
}

export function putInstances(run: EngineRun, ...added: Instance[]): EngineRun {
  const byGuid = Object.fromEntries(added.map((instance) => [instance.guid, instance]));
  return withState(run, { instances: { ...run.state.instances, ...byGuid } });
}

export function deleteInstances(run: EngineRun, ...guids: string[]): EngineRun {
  if (guids.length === 0) return run;
  const instances: Record<string, Instance> = { ...run.state.instances };
  for (const guid of guids) delete instances[guid];
  return withState(run, { instances });
}

export function instancesOf(run: EngineRun): Instances {
  return run.state.instances;
}
