import { inject, signal } from '@angular/core';
import { combineLatest, map, type Observable, of, startWith } from 'rxjs';
import {
  type Decision,
  DynamicConditionService,
  type FormView,
} from '../../expressions/services/dynamic-condition.service';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { isCondition } from '../model/is-condition';
import type {
  ElementConfig,
  ElementTemplate,
  LayoutCondition,
  LayoutFieldset,
} from '../model/layout-template';
import type { SeenForm } from './seen-form';
import { settleHidden } from './settle-hidden';

type LayoutPart = LayoutFieldset | ElementTemplate<ElementConfig>;
type Parts = ReadonlySet<LayoutPart>;
type Decisions = ReadonlyMap<LayoutCondition, Decision>;

/** Of several conditions one is enough. */
interface ConditionalPart {
  readonly part: LayoutPart;
  readonly hideIf: readonly LayoutCondition[];
  readonly disableIf: readonly LayoutCondition[];
  /** Whether it is hidden or locked while nobody can decide that. */
  readonly givesWay: boolean;
}

/**
 * Which parts of a screen their conditions hide or lock. Where that can't be decided they do: a text might tell a
 * customer what isn't so, and a field ask for what nobody needs. Only buttons stay, or there might be no way on.
 */
export class ElementConditions {
  private readonly conditions = inject(DynamicConditionService);
  /** With a fieldset all its elements are hidden. */
  readonly hidden = signal<Parts>(new Set(), { equal: haveSameMembers });
  readonly locked = signal<Parts>(new Set(), { equal: haveSameMembers });

  /** Looks anew after each change of the form, and of whatever else the conditions speak of; tells each time. */
  follow(
    fieldsets: readonly LayoutFieldset[],
    context: EntitySelectorContext,
    form: SeenForm,
  ): Observable<void> {
    this.hidden.set(new Set());
    const parts = fieldsets.flatMap(conditionalPartsOf);
    return combineLatest([this.decisionsFor(parts, context), form.changes.pipe(startWith(null))]).pipe(
      map(([decisions]) => {
        const rules = parts.map(({ part, hideIf, givesWay }) => ({
          part,
          isHidden: (view: FormView) => isMet(hideIf, decisions, view) ?? givesWay,
        }));
        const formWithout = form.look();
        const hidden = settleHidden(rules, this.hidden(), formWithout);
        const view = formWithout(hidden);
        const locked = parts.filter((part) => isMet(part.disableIf, decisions, view) ?? part.givesWay);
        this.hidden.set(hidden);
        this.locked.set(new Set(locked.map(({ part }) => part)));
      }),
    );
  }

  /** Many elements of a report share a condition. */
  private decisionsFor(
    parts: readonly ConditionalPart[],
    context: EntitySelectorContext,
  ): Observable<Decisions> {
    const conditions = new Set(parts.flatMap(({ hideIf, disableIf }) => [...hideIf, ...disableIf]));
    const decisions = [...conditions].map((condition) =>
      this.conditions.follow(condition, context).pipe(map((decide) => [condition, decide] as const)),
    );
    if (!decisions.length) return of(new Map());
    return combineLatest(decisions).pipe(map((entries) => new Map(entries)));
  }
}

function conditionalPartsOf(fieldset: LayoutFieldset): readonly ConditionalPart[] {
  const { config, elements } = fieldset;
  return [
    {
      part: fieldset,
      hideIf: [config.hideIf].filter(isCondition),
      disableIf: [],
      givesWay: !elements.some(isButton),
    },
    ...elements.map((element) => ({
      part: element,
      hideIf: [config.hideIf, element.config.hideIf].filter(isCondition),
      disableIf: [element.config['disableIf']].filter(isCondition),
      givesWay: !isButton(element),
    })),
  ];
}

function isButton({ type }: ElementTemplate): boolean {
  return type === 'button';
}

/** Nothing where it can't be decided whether one of the conditions is met. */
function isMet(
  conditions: readonly LayoutCondition[],
  decisions: Decisions,
  form: FormView,
): boolean | undefined {
  const answers = conditions.map((condition) => decisions.get(condition)?.(form));
  return answers.includes(true) || (answers.includes(undefined) ? undefined : false);
}

function haveSameMembers<T>(some: ReadonlySet<T>, others: ReadonlySet<T>): boolean {
  return some.size === others.size && [...some].every((member) => others.has(member));
}
