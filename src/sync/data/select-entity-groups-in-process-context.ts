import { createSelector } from '@ngxs/store';
import { joinEntitiesByPath } from '../../core/entities/relations/join-entities-by-path';
import { isDefined } from '../../core/utility/values/type-tests';
import { selectEntitySlices, selectTranslationMap } from '../../state/entities/entities.selectors';
import { selectProcessChain } from '../../state/oxel/oxel.selectors';

/** Joins records along a path that starts at the record of the innermost process that has one. */
export function selectEntityGroupsInProcessContext(
  path: readonly string[],
  mainEntity: string,
  processGuid: string,
  drop: readonly string[] = [],
) {
  const selectEntityId = createSelector(
    [selectProcessChain(processGuid)],
    (chain) => chain.findLast(({ entityId }) => isDefined(entityId))?.entityId,
  );
  return createSelector(
    [selectEntityId, selectEntitySlices(path), selectTranslationMap()],
    (id, slices, translations) =>
      isDefined(id) ? joinEntitiesByPath(path, slices, mainEntity, translations, [id], drop) : [],
  );
}
