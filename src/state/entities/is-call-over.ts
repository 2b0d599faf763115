import { createSelector } from '@ngxs/store';
import type { EntityId } from '../../core/entities/entity-slice';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { selectEntityById, selectSetting } from './entities.selectors';

const { task_status_06_done, task_status_10_done_partially } = EnumTaskStatus;

/**
 * Nobody comes back to a call that was reported done, whatever came of it. One that is done in part is opened again, with all
 * that was entered for it, unless the office makes a new one of what is left to do.
 */
export function selectIsCallOver(callNr: EntityId | null | undefined) {
  return createSelector(
    [selectEntityById('Task', callNr), selectSetting('PartialDoneStateCreateFollowUp')],
    (call, isFollowedUp) =>
      (call?.Status ?? 0) >= task_status_06_done &&
      (call?.Status !== task_status_10_done_partially || isFollowedUp === true),
  );
}
