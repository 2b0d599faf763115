import { inject, Injectable } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { Store } from '@ngxs/store';
import {
  combineLatest,
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  fromEvent,
  map,
  merge,
  type Observable,
  of,
  startWith,
} from 'rxjs';
import { TimerService } from '../../platform/timers/timer.service';
import { selectTaskOutputFor } from '../../state/oxel/overlay.selectors';
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { collectConditionIdentifiers, nowIdentifier } from '../conditions/collect-condition-identifiers';
import { asDateText } from '../conditions/condition-dates';
import { evaluateCondition } from '../conditions/evaluate-condition';
import { hasMember } from '../conditions/own-member';
import { PseudoEntity } from '../conditions/pseudo-entity';
import type { ExpressionEvaluator, FormEvaluationContext } from '../expression-evaluator';
import { WorkflowMistakesService } from './workflow-mistakes.service';

/** Where an element of a screen stands: its process, the record chosen on it and its form. */
export interface ConditionScope extends EntitySelectorContext {
  readonly form?: AbstractControl;
  /** What expressions over the form may look at, where that is more than its values as they are. */
  readonly readForm?: () => FormEvaluationContext;
}

type Streams = ReadonlyMap<string, Observable<unknown>>;

/** Follows the conditions that hide or lock the elements of a screen. */
@Injectable({ providedIn: 'root' })
export class DynamicConditionService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly timer = inject(TimerService);
  private readonly mistakes = inject(WorkflowMistakesService);

  /**
   * What the condition says now, and anew after every change of what it depends on, the time included. One that
   * cannot be decided counts as false until it can.
   */
  evaluate(
    condition: ConditionNode | ExpressionEvaluator | null,
    context: ConditionScope,
  ): Observable<boolean> {
    if (!condition) return of(false);
    return 'evaluate' in condition
      ? this.evaluateForm(condition, context)
      : this.evaluateNode(condition, context);
  }

  getContextValue(
    entityName: string,
    property: string,
    quantified: boolean,
    context: ConditionScope,
  ): Observable<unknown> {
    switch (entityName) {
      case PseudoEntity.Output:
        return this.getPseudoEntityOutput(property, context);
      case PseudoEntity.Device:
        return this.getPseudoEntityDevice();
      case PseudoEntity.Values:
        return this.getPseudoEntityValues(property, context);
    }
    if (quantified)
      return this.entityData.selectEntitiesByContext({ ...context, resolveList: true }, entityName);
    return this.entityData.selectActive(context, entityName).pipe(
      map((record) => (hasMember(record, property) ? record[property] : null)),
      distinctUntilChanged(),
    );
  }

  /** The latest values of all streams, as soon as each has one; dates as texts, as conditions read them. */
  prepareStream(streams: Streams): Observable<ReadonlyMap<string, unknown>> {
    if (!streams.size) return of(new Map());
    const keys = [...streams.keys()];
    return combineLatest([...streams.values()]).pipe(
      map((values) => new Map(values.map((value, at) => [keys[at], asDateText(value)]))),
      distinctUntilChanged((a, b) => keys.every((key) => a.get(key) === b.get(key))),
    );
  }

  /** Read once: what later tasks leave behind belongs to the screens after this one. */
  getPseudoEntityOutput(property: string, { parentGuid }: ConditionScope): Observable<unknown> {
    const output: unknown = this.store.selectSnapshot(selectTaskOutputFor(parentGuid));
    return hasMember(output, property) ? of(output[property]) : EMPTY;
  }

  getPseudoEntityDevice(): Observable<boolean> {
    return merge(
      defer(() => of(navigator.onLine)),
      fromEvent(window, 'online').pipe(map(() => true)),
      fromEvent(window, 'offline').pipe(map(() => false)),
    ).pipe(distinctUntilChanged());
  }

  getPseudoEntityValues(property: string, { form }: ConditionScope): Observable<unknown> {
    if (!form) return EMPTY;
    return defer(() => form.valueChanges.pipe(startWith(form.value))).pipe(
      filter((values: unknown) => hasMember(values, property)),
      map((values) => values[property]),
      distinctUntilChanged(),
    );
  }

  private evaluateForm(
    expression: ExpressionEvaluator,
    { form, readForm = () => ({ values: form?.getRawValue() }) }: ConditionScope,
  ): Observable<boolean> {
    if (expression.isConstant) return of(Boolean(expression.evaluate()));
    if (!form) return EMPTY;
    return form.valueChanges.pipe(
      startWith(null),
      map(() => Boolean(expression.evaluate(readForm()))),
    );
  }

  private evaluateNode(condition: ConditionNode, context: ConditionScope): Observable<boolean> {
    const identifiers = new Map<string, Observable<unknown>>();
    const quantifierSets = new Map<string, Observable<unknown>>();
    const getStream = (entityName: string, property: string, quantified: boolean) =>
      this.getContextValue(entityName, property, quantified, context);
    collectConditionIdentifiers(condition, getStream, identifiers, quantifierSets);
    const dependsOnTime = identifiers.delete(nowIdentifier);

    return combineLatest([
      this.prepareStream(identifiers),
      this.prepareStream(quantifierSets),
      dependsOnTime ? this.timer.getMinutelyTimer().pipe(startWith(undefined)) : of(undefined),
    ]).pipe(
      map(([identifiers, quantifierSets]) =>
        this.mistakes.orElse(() => evaluateCondition(condition, { identifiers, quantifierSets }), false),
      ),
      distinctUntilChanged(),
    );
  }
}
