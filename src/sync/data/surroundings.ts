import { createSelector } from '@ngxs/store';
import type { EntityRecord } from '../../core/entities/entity-slice';
import type { EntitySlices } from '../../core/entities/relations/entity-group';
import { selectApp } from '../../state/app/app.selectors';
import { EntitiesStateToken } from '../../state/entities/entities-state.model';
import { selectEntityList } from '../../state/entities/entities.selectors';
import type { ContextEntity } from '../../state/oxel/instances';
import type { WorkLevel } from '../../state/oxel/work-levels';
import { selectWorkLevels } from '../../state/oxel/work-levels.selectors';

/** Everything that decides which records a step means. */
export interface Surroundings {
  readonly levels: readonly WorkLevel[];
  /** Who is logged in: a driver, an engineer, or one known as both. */
  readonly technician: readonly ContextEntity[];
  readonly slices: EntitySlices;
}

/** Those of a process; without a guid, of the one shown on the page. */
export function selectSurroundings(guid: string) {
  return createSelector(
    [selectWorkLevels(guid), selectTechnician, EntitiesStateToken],
    (levels, technician, slices): Surroundings => ({ levels, technician, slices }),
  );
}

const selectTechnician = createSelector(
  [selectApp.activeResource, selectEntityList('Driver'), selectEntityList('Engineer')],
  (resource, drivers, engineers): readonly ContextEntity[] => {
    const isHe = ({ Id }: EntityRecord) => Id === resource;
    const driver = drivers.find(isHe);
    const engineer = engineers.find(isHe);
    return [
      ...(driver ? [{ entityName: 'Driver', entityId: driver.NR }] : []),
      ...(engineer ? [{ entityName: 'Engineer', entityId: engineer.Nr }] : []),
    ];
  },
);
