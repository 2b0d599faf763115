import { createSelector } from '@ngxs/store';
import { joinEntitiesByPath } from '../../core/entities/relations/join-entities-by-path';
import { isDefined } from '../../core/utility/values/type-tests';
import { selectEntitySlices, selectTranslationMap } from '../../state/entities/entities.selectors';
import { selectContextEntityChain } from '../../state/oxel/context-entity-chain';
import { selectProcessChain } from '../../state/oxel/oxel.selectors';

/**
 * Joins records along a path that starts at the record of the innermost process that works on one of its first type. A
 * process that says nothing of its type counts where there is none.
 */
export function selectEntityGroupsInProcessContext(
  path: readonly string[],
  mainEntity: string,
  processGuid: string,
  drop: readonly string[] = [],
) {
  const selectEntityId = createSelector(
    [selectContextEntityChain(processGuid), selectProcessChain(processGuid)],
    (records, chain) =>
      records.findLast(({ entityName }) => entityName === path[0])?.entityId ??
      chain.findLast(({ entityId }) => isDefined(entityId))?.entityId,
  );
  return createSelector(
    [selectEntityId, selectEntitySlices(path), selectTranslationMap()],
    (id, slices, translations) =>
      isDefined(id) ? joinEntitiesByPath(path, slices, mainEntity, translations, [id], drop) : [],
  );
}
