import { inject, Injectable } from '@angular/core';
import { createSelector, Store } from '@ngxs/store';
import { combineLatest, distinctUntilChanged, map, of, type Subscription, switchMap } from 'rxjs';
import type { TourData } from '../../../core/entities/entity-types';
import { haveSameEntries } from '../../../core/utility/records/records';
import { betweenActions } from '../../../state/between-actions';
import { findElementDefinition } from '../../../state/oxel/definitions/find-definition';
import { isLiveInstance } from '../../../state/oxel/instances';
import { SetCallProcessItemReadOnly } from '../../../state/oxel/oxel-engine.actions';
import { selectInstances, selectRootElements } from '../../../state/oxel/oxel.selectors';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { type CallListItem, isContainerItem, isTaskItem } from '../../../work/day/call-list-item';
import { isTourPaused } from '../../../work/day/calls-and-tours';
import { TaskListService } from '../../../work/task-list/task-list.service';
import { readCallListConfig } from '../call-list/call-list-config';

/** The list of calls that the technician has come to last. */
const selectLatestCallList = createSelector(
  [selectInstances, selectRootElements],
  (instances, rootElements) => {
    const latest = Object.values(instances).findLast(
      (instance) =>
        instance.impl === 'call-list' &&
        instance.startTimestamp !== undefined &&
        isLiveInstance(instances, instance.parentGuid),
    );
    const configs = latest && findElementDefinition(rootElements, latest.id)?.configs;
    return latest ? { parentGuid: latest.parentGuid, configs: configs ?? null } : null;
  },
);

/**
 * Opens and closes the calls of the tour for work, as the latest list of calls has it: also the one at hand, when a
 * break begins, and also after a restart in the middle of a call, when no list is on the screen.
 */
@Injectable({ providedIn: 'root' })
export class CallLockService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly taskList = inject(TaskListService);
  private readonly entityData = inject(EntityDataService);
  private following?: Subscription;

  init(): void {
    this.forget();
    this.following = this.store
      .select(selectLatestCallList)
      .pipe(
        distinctUntilChanged((a, b) => a?.parentGuid === b?.parentGuid && a?.configs === b?.configs),
        switchMap((list) => (list ? this.followCalls(list.parentGuid, list.configs) : of({}))),
        betweenActions(),
      )
      .subscribe((readOnlyMap) => this.store.dispatch(new SetCallProcessItemReadOnly(readOnlyMap)));
  }

  forget(): void {
    this.following?.unsubscribe();
  }

  private followCalls(parentGuid: string, configs: object | null) {
    return combineLatest([
      this.taskList.selectTaskList(parentGuid, readCallListConfig(configs)),
      this.entityData.selectActive({ parentGuid }, 'TourData'),
    ]).pipe(
      map(([items, tour]) => readOnlyCalls(items, tour)),
      distinctUntilChanged(haveSameEntries),
    );
  }
}

/** By the number of the call. */
function readOnlyCalls(items: readonly CallListItem[], tour: TourData | null): Record<string, boolean> {
  const isPaused = tour !== null && isTourPaused(tour);
  const calls = items.filter((item) => isTaskItem(item) || isContainerItem(item));
  return Object.fromEntries(calls.map(({ data, readonly }) => [data.Nr, isPaused || readonly]));
}
