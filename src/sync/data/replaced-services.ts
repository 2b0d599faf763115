import type { EntityChangeSet } from '../../core/entities/entity-changes';
import type { SCService2Call } from '../../core/entities/entity-types';
import { type EntitiesStateModel, sliceOf } from '../../state/entities/entities-state.model';
import type { NumberedRecord } from '../queue/machine/indexed-queue';

const entityName = 'SCService2Call';

/**
 * The office may plan the services of a call anew: then it takes each off the call and puts the same one on it again. To the
 * technician, who may have measured its time, it is still the same service.
 */
export function findReplacedServices(
  changes: EntityChangeSet,
  entities: EntitiesStateModel,
): readonly NumberedRecord[] {
  const { items = [], deletedKeys = [] } = changes[entityName] ?? {};
  const held = sliceOf(entities, entityName)?.entities ?? {};
  const added = (items as unknown as readonly SCService2Call[]).filter(({ NR }) => !held[NR]);
  const taken = new Set<SCService2Call>();
  return deletedKeys.flatMap((from) => {
    const same = added.find(
      (service) =>
        !taken.has(service) &&
        service.TaskNr === held[from]?.['TaskNr'] &&
        service.ServiceNr === held[from]?.['ServiceNr'],
    );
    if (!same) return [];
    taken.add(same);
    return [{ entityName, from, to: same.NR }];
  });
}
