import { createSelector } from '@ngxs/store';
import { type IdFilter, joinEntitiesByPath } from '../../core/entities/relations/join-entities-by-path';
import { isDefined } from '../../core/utility/values/type-tests';
import { selectEntitySlices, selectTranslationMap } from '../../state/entities/entities.selectors';
import { entityOfProcess } from '../../state/oxel/entity-of-process';
import { selectProcessChain, selectRootElements } from '../../state/oxel/oxel.selectors';
import { nearestRecord } from '../../state/oxel/work-levels';
import { selectWorkLevels } from '../../state/oxel/work-levels.selectors';

/** Fits no record, where null fits them all. */
const none: IdFilter = [null];

/**
 * Joins records along a path that starts at the one of its first type that the steps of a process mean. The record of a
 * process that says nothing of its type counts where there is none. A type that stands alone and that no process works
 * on, such as modules, has all its records.
 */
export function selectEntityGroupsInProcessContext(
  path: readonly string[],
  mainEntity: string,
  processGuid: string,
  drop: readonly string[] = [],
) {
  const selectStart = createSelector(
    [selectWorkLevels(processGuid), selectProcessChain(processGuid), selectRootElements],
    (levels, chain, rootElements): IdFilter => {
      const nearest = nearestRecord(path[0], levels);
      if (nearest === undefined && path.length === 1) return null;
      const unnamed = chain.findLast(
        (process) => isDefined(process.entityId) && !entityOfProcess(process, rootElements),
      );
      return nearest ?? unnamed?.entityId ?? none;
    },
  );
  return createSelector(
    [selectStart, selectEntitySlices(path), selectTranslationMap()],
    (start, slices, translations) => joinEntitiesByPath(path, slices, mainEntity, translations, start, drop),
  );
}
