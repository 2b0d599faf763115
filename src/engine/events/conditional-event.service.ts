import { inject, Injectable } from '@angular/core';
import { distinctUntilChanged, type Observable, skip, startWith } from 'rxjs';
import { DynamicConditionService } from '../../expressions/services/dynamic-condition.service';
import { betweenActions } from '../../state/between-actions';
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import type { EventContext } from './event-context';

/**
 * Fires each time a condition turns true; for the first time at once when it holds from the beginning. Emits false when
 * it no longer holds.
 */
@Injectable({ providedIn: 'root' })
export class ConditionalEventService {
  private readonly conditions = inject(DynamicConditionService);

  createEventStream(
    condition: ConditionNode | null | undefined,
    { processGuid, hasFired = false }: EventContext,
  ): Observable<boolean> {
    return this.conditions
      .evaluate(condition ?? null, { parentGuid: processGuid })
      .pipe(betweenActions(), startWith(hasFired), distinctUntilChanged(), skip(1));
  }
}
