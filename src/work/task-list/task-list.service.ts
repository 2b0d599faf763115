import { inject, Injectable } from '@angular/core';
import { createSelector, Store } from '@ngxs/store';
import { combineLatest, map, type Observable } from 'rxjs';
import type { TourData } from '../../core/entities/entity-types';
import { getEntityLabel } from '../../core/entities/get-entity-label';
import type { CallListItem } from '../day/call-list-item';
import { LocalizationService } from '../../platform/localisation/localization.service';
import {
  selectEntitiesMap,
  selectEntityList,
  selectTranslatedEntitiesMap,
} from '../../state/entities/entities.selectors';
import { openProcesses } from '../../state/oxel/instances';
import { selectInstances } from '../../state/oxel/oxel.selectors';
import { EnteredWork } from '../../sync/data/entered-work';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { selectModuleEnabled } from '../../sync/resource/modules-helper.service';
import type { TitledAbsenceType } from './absence-items';
import { buildCallListItems } from './build-call-list-items';
import type { TaskListConfig } from './task-list-config';

const selectTourRecords = createSelector(
  [
    selectEntitiesMap('Task'),
    selectTranslatedEntitiesMap('TaskType'),
    selectEntityList('TourData'),
    selectEntityList('Interruption'),
  ],
  (taskMap, taskTypeMap, tours, interruptions) => ({ taskMap, taskTypeMap, tours, interruptions }),
);

/** What was entered for a call keeps it open as long as its process lasts. */
const selectCallsUnderWay = createSelector([selectInstances], (instances) =>
  openProcesses(instances, 'call-process')
    .map(({ entityId }) => entityId)
    .join(),
);

type TourRecords = ReturnType<typeof selectTourRecords>;

/** Lists the technician's day from the records on the device. */
@Injectable({ providedIn: 'root' })
export class TaskListService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly localization = inject(LocalizationService);
  private readonly enteredWork = inject(EnteredWork);

  /** The day as it stands. */
  getTaskList(parentGuid: string, config: TaskListConfig): readonly CallListItem[] {
    const activeTour = this.entityData.getActive({ parentGuid }, 'TourData');
    return this.generateCallList(this.store.selectSnapshot(selectTourRecords), activeTour, config);
  }

  /** The day from now on. */
  selectTaskList(parentGuid: string, config: TaskListConfig): Observable<readonly CallListItem[]> {
    return combineLatest([
      this.store.select(selectTourRecords),
      this.entityData.selectActive({ parentGuid }, 'TourData'),
      this.store.select(selectCallsUnderWay),
      // Whoever shows the items writes their times and names anew with them.
      this.localization.translationChanged,
    ]).pipe(map(([records, activeTour]) => this.generateCallList(records, activeTour, config)));
  }

  private generateCallList(
    records: TourRecords,
    activeTour: TourData | null,
    taskListConfig: TaskListConfig,
  ): readonly CallListItem[] {
    if (!activeTour) return [];
    return buildCallListItems({
      ...records,
      activeTour,
      taskListConfig,
      absenceTypes: this.getAbsenceTypesWithTitle(),
      moduleBreaksAsCalls: this.store.selectSnapshot(selectModuleEnabled('M_AZPausenAlsAuftraege')),
      translate: (key) => this.localization.translate(key),
      hasUnsentEntries: (callNr) => this.enteredWork.existsFor(callNr),
    });
  }

  private getAbsenceTypesWithTitle(): TitledAbsenceType[] {
    return this.entityData
      .getAllEntityItems('AbsenceType')
      .map((type) => ({ ...type, localizedTitle: getEntityLabel(type) }));
  }
}
