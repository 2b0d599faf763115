import { createSelector } from '@ngxs/store';
import { joinEntitiesByPath } from '../../core/entities/relations/join-entities-by-path';
import { isDefined } from '../../core/utility/values/type-tests';
import { selectEntitySlices, selectTranslationMap } from '../../state/entities/entities.selectors';
import { entityOfProcess } from '../../state/oxel/entity-of-process';
import { selectProcessChain, selectRootElements } from '../../state/oxel/oxel.selectors';
import { nearestRecord } from '../../state/oxel/work-levels';
import { selectWorkLevels } from '../../state/oxel/work-levels.selectors';

/**
 * Joins records along a path that starts at the one of its first type that the steps of a process mean. The record of a
 * process that says nothing of its type counts where there is none.
 */
export function selectEntityGroupsInProcessContext(
  path: readonly string[],
  mainEntity: string,
  processGuid: string,
  drop: readonly string[] = [],
) {
  const selectEntityId = createSelector(
    [selectWorkLevels(processGuid), selectProcessChain(processGuid), selectRootElements],
    (levels, chain, rootElements) =>
      nearestRecord(path[0], levels) ??
      chain.findLast((process) => isDefined(process.entityId) && !entityOfProcess(process, rootElements))
        ?.entityId,
  );
  return createSelector(
    [selectEntityId, selectEntitySlices(path), selectTranslationMap()],
    (id, slices, translations) =>
      isDefined(id) ? joinEntitiesByPath(path, slices, mainEntity, translations, [id], drop) : [],
  );
}
