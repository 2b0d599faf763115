import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import {
  combineLatest,
  defer,
  distinctUntilChanged,
  fromEvent,
  map,
  merge,
  type Observable,
  of,
  startWith,
} from 'rxjs';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { TimerService } from '../../platform/timers/timer.service';
import { selectTaskOutputFor } from '../../state/oxel/activity.selectors';
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { collectConditionIdentifiers, nowIdentifier } from '../conditions/collect-condition-identifiers';
import type { ConditionContext, Identifiers } from '../conditions/condition-context';
import { asDateText, isUnsetDate } from '../conditions/condition-dates';
import { evaluateCondition } from '../conditions/evaluate-condition';
import { isFilled } from '../conditions/is-filled';
import { ownMember } from '../conditions/own-member';
import { PseudoEntity } from '../conditions/pseudo-entity';
import type { ExpressionEvaluator, FormEvaluationContext } from '../expression-evaluator';
import { WorkflowMistakesService } from './workflow-mistakes.service';

/** A form as conditions see it: a field that is hidden, or isn't there at all, holds nothing. */
export interface FormView {
  readonly fields: Readonly<Record<string, unknown>>;
  /** The same as the expressions of reports see it. */
  readonly read: () => FormEvaluationContext;
}

/** What a condition says; nothing where it can't be decided. */
export type Decision = (form?: FormView) => boolean | undefined;

type Streams = ReadonlyMap<string, Observable<unknown>>;

/** Follows the conditions of a workflow and of its reports. */
@Injectable({ providedIn: 'root' })
export class DynamicConditionService {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly timer = inject(TimerService);
  private readonly localization = inject(LocalizationService);
  private readonly mistakes = inject(WorkflowMistakesService);

  /**
   * What the condition says where there is no form: now, and anew after every change of what it depends on, the time
   * included. One that can't be decided counts as false until it can.
   */
  evaluate(condition: ConditionNode | null, context: EntitySelectorContext): Observable<boolean> {
    if (!condition) return of(false);
    return this.follow(condition, context).pipe(
      map((decide) => decide() ?? false),
      distinctUntilChanged(),
    );
  }

  /** The condition for whoever has a form, anew after every change of what it depends on beside that. */
  follow(
    condition: ConditionNode | ExpressionEvaluator,
    context: EntitySelectorContext,
  ): Observable<Decision> {
    if ('evaluate' in condition) return of(this.decisionOf(condition));
    // One that can't even be read must not cost the others of its screen.
    return this.mistakes.orElse(
      () => this.followNode(condition, context),
      of(() => undefined),
    );
  }

  private decisionOf(expression: ExpressionEvaluator): Decision {
    return (form) => this.decide(() => isFilled(expression.evaluate(form?.read())));
  }

  private followNode(condition: ConditionNode, context: EntitySelectorContext): Observable<Decision> {
    const identifiers = new Map<string, Observable<unknown>>();
    const quantifierSets = new Map<string, Observable<unknown>>();
    const getStream = (entityName: string, property: string, quantified: boolean) =>
      this.getContextValue(entityName, property, quantified, context);
    collectConditionIdentifiers(condition, getStream, identifiers, quantifierSets);
    const dependsOnTime = identifiers.delete(nowIdentifier);

    return combineLatest([
      latestValues(identifiers),
      latestValues(quantifierSets),
      dependsOnTime ? this.timer.getMinutelyTimer().pipe(startWith(undefined)) : of(undefined),
    ]).pipe(
      map(([values, quantifierSets]) => {
        const texts = new Map([...values].map(([key, value]) => [key, asDateText(value)]));
        const unsetDates = new Set([...values.keys()].filter((key) => isUnsetDate(values.get(key))));
        return (form) => {
          const known: ConditionContext = {
            identifiers: withFields(texts, form),
            unsetDates,
            quantifierSets,
            locale: this.localization.getFormattingLocale(),
            mustDecide: true,
          };
          return this.decide(() => evaluateCondition(condition, known));
        };
      }),
    );
  }

  private decide(condition: () => boolean): boolean | undefined {
    return this.mistakes.orElse<boolean | undefined>(condition, undefined);
  }

  private getContextValue(
    entityName: string,
    property: string,
    quantified: boolean,
    context: EntitySelectorContext,
  ): Observable<unknown> {
    switch (entityName) {
      case PseudoEntity.Output:
        // Read once: what later tasks leave behind belongs to the screens after this one.
        return of(ownMember(this.store.selectSnapshot(selectTaskOutputFor(context.parentGuid)), property));
      case PseudoEntity.Device:
        return isOnline();
      case PseudoEntity.Values:
        // Read with the form.
        return of(null);
    }
    if (quantified)
      return this.entityData.selectEntitiesByContext({ ...context, resolveList: true }, entityName);
    this.mistakes.expectField(entityName, property);
    return this.entityData.selectActive(context, entityName).pipe(
      map((record) => ownMember(record, property)),
      distinctUntilChanged(),
    );
  }
}

function isOnline(): Observable<boolean> {
  return merge(
    defer(() => of(navigator.onLine)),
    fromEvent(window, 'online').pipe(map(() => true)),
    fromEvent(window, 'offline').pipe(map(() => false)),
  ).pipe(distinctUntilChanged());
}

/** The latest values of all streams, as soon as each has one. */
function latestValues(streams: Streams): Observable<ReadonlyMap<string, unknown>> {
  if (!streams.size) return of(new Map());
  const keys = [...streams.keys()];
  return combineLatest([...streams.values()]).pipe(
    map((values) => new Map(values.map((value, at) => [keys[at], value]))),
    distinctUntilChanged((a, b) => keys.every((key) => a.get(key) === b.get(key))),
  );
}

const fieldPrefix = `${PseudoEntity.Values}.`;

function withFields(others: Identifiers, form: FormView | undefined): Identifiers {
  return {
    has: (key) => others.has(key),
    get: (key) =>
      key.startsWith(fieldPrefix) ? ownMember(form?.fields, key.slice(fieldPrefix.length)) : others.get(key),
  };
}
