import { inject, Injectable } from '@angular/core';
import { createSelector, Store } from '@ngxs/store';
import {
  combineLatest,
  distinctUntilChanged,
  map,
  type Observable,
  of,
  type Subscription,
  switchMap,
} from 'rxjs';
import { haveSameEntries } from '../../../core/utility/records/records';
import { isDefined } from '../../../core/utility/values/type-tests';
import { betweenActions } from '../../../state/between-actions';
import {
  type ActivityInstance,
  type Instances,
  isProcessInstance,
  openProcesses,
} from '../../../state/oxel/instances';
import { SetCallProcessItemReadOnly } from '../../../state/oxel/oxel-engine.actions';
import { selectElementDefinition, selectInstances } from '../../../state/oxel/oxel.selectors';
import { walkUp } from '../../../state/oxel/process-chain';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { isTourPaused } from '../../../work/day/calls-and-tours';
import { belongsToTour, callsOf } from '../../../work/day/find-call-list-items';
import { TaskListService } from '../../../work/task-list/task-list.service';
import { readCallListConfig } from '../call-list/call-list-config';

interface OpenCall {
  readonly guid: string;
  readonly nr: string;
  readonly parentGuid: string;
  /** Not only looked at. */
  readonly isBegun: boolean;
  /** The list that it was opened from. */
  readonly list: ActivityInstance | null;
}

const selectOpenCalls = createSelector([selectInstances], (instances): readonly OpenCall[] =>
  openProcesses(instances, 'call-process')
    .filter(({ entityId }) => isDefined(entityId))
    .map(({ guid, entityId, parentGuid, isListed, workTimestamp }) => ({
      guid,
      nr: String(entityId),
      parentGuid,
      isBegun: workTimestamp !== undefined,
      list: isListed ? findList(instances, parentGuid) : null,
    })),
);

/** The nearest one around, as the technician has come to it last. */
function findList(instances: Instances, parentGuid: string): ActivityInstance | null {
  const steps = Object.values(instances).filter((instance) => !isProcessInstance(instance));
  const lists = walkUp(instances, parentGuid).flatMap(
    ({ guid }) =>
      steps.findLast(
        (step) => step.parentGuid === guid && step.impl === 'call-list' && step.startTimestamp,
      ) ?? [],
  );
  return lists.at(-1) ?? null;
}

/**
 * Closes and opens the calls that were begun. One that was opened from a list follows that list, also while the
 * technician is elsewhere and after a restart; all of them are closed while the tour pauses.
 */
@Injectable({ providedIn: 'root' })
export class CallLockService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly taskList = inject(TaskListService);
  private readonly entityData = inject(EntityDataService);

  init(): Subscription {
    return this.store
      .select(selectOpenCalls)
      .pipe(
        distinctUntilChanged((a, b) => JSON.stringify(a) === JSON.stringify(b)),
        switchMap((calls) => (calls.length ? combineLatest(calls.map((call) => this.follow(call))) : of([]))),
        map((entries): Readonly<Record<string, boolean>> => Object.fromEntries(entries.flat())),
        distinctUntilChanged((a, b) => haveSameEntries(a, b)),
        betweenActions(),
      )
      .subscribe((readOnlyMap) => this.store.dispatch(new SetCallProcessItemReadOnly(readOnlyMap)));
  }

  /** Whether the call may only be looked at now; nothing where its list doesn't show it. */
  private follow(open: OpenCall): Observable<readonly (readonly [string, boolean])[]> {
    const { guid, nr, parentGuid, isBegun, list } = open;
    const definition = list && this.store.selectSnapshot(selectElementDefinition(list.id));
    const config = readCallListConfig(definition?.configs ?? null);
    return combineLatest([
      this.entityData.selectActive({ parentGuid }, 'TourData'),
      list ? this.taskList.selectTaskList(list.parentGuid, config) : of(null),
    ]).pipe(
      map(([tour, items]) => {
        const isPaused = tour !== null && isTourPaused(tour);
        if (!items) return [[guid, isPaused]];
        const call = callsOf(items).find(({ data }) => String(data.Nr) === nr);
        if (!call) return [];
        const ofTour = callsOf(items.filter((item) => tour && belongsToTour(item, tour.Nr)));
        // The office may have moved the call at hand to another day.
        const isClosed = call.readonly && (ofTour.includes(call) || !isBegun);
        return [[guid, isPaused || isClosed]];
      }),
    );
  }
}
