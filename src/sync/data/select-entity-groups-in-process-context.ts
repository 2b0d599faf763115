import { createSelector } from '@ngxs/store';
import { joinEntitiesByPath } from '../../core/entities/relations/join-entities-by-path';
import { isDefined } from '../../core/utility/values/type-tests';
import { selectEntitySlices, selectTranslationMap } from '../../state/entities/entities.selectors';
import { entityOfProcess } from '../../state/oxel/entity-of-process';
import { selectProcessChain, selectRootElements } from '../../state/oxel/oxel.selectors';
import { isWorkedOn, nearestRecord } from '../../state/oxel/work-levels';
import { selectWorkLevels } from '../../state/oxel/work-levels.selectors';

/**
 * Joins records along a path that starts at the one of its first type that the steps of a process mean. The record of a
 * process that says nothing of its type counts where there is none. All records count of a type that stands alone and
 * that no process works on, such as modules.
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
  const selectIsUnrelated = createSelector(
    [selectWorkLevels(processGuid)],
    (levels) => path.length === 1 && !isWorkedOn(path[0], levels),
  );
  return createSelector(
    [selectEntityId, selectIsUnrelated, selectEntitySlices(path), selectTranslationMap()],
    (id, isUnrelated, slices, translations) =>
      isDefined(id) || isUnrelated
        ? joinEntitiesByPath(path, slices, mainEntity, translations, id, drop)
        : [],
  );
}
