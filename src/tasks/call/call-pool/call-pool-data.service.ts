/*
 * Reads the tasks from the store as a live list, narrowed by isInPool, and makes one of them the
 * active task of a given process.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { map, type Observable } from 'rxjs';
import type { Task } from '../../../core/entities/entity-types';
import { SetActive } from '../../../state/entities/entities.actions';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import { isInPool } from './pool-calls';

/** The calls that wait for somebody to take them. */
@Injectable({ providedIn: 'root' })
export class CallPoolDataService {
  private readonly store = inject(Store);

  selectCallPoolTasks(): Observable<readonly Task[]> {
    // The filter runs on each list that the store gives out, so a call drops out once its record
    // names an engineer.
    return this.store.select(selectEntityList('Task')).pipe(map((tasks) => tasks.filter(isInPool)));
  }

  setTaskActive({ Nr }: Task, parentGuid: string): void {
    this.store.dispatch(new SetActive('Task', Nr, parentGuid));
  }
}
