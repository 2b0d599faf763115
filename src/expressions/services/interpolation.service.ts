import { inject, Injectable } from '@angular/core';
import { createSelector, Store } from '@ngxs/store';
import { combineLatest, distinctUntilChanged, map, type Observable, of, startWith, switchMap } from 'rxjs';
import { asMeant } from '../../core/format/typed-number';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { TimerService } from '../../platform/timers/timer.service';
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';
import { findProcess, type ProcessInstance } from '../../state/oxel/instances';
import { selectInstances, selectRootElements } from '../../state/oxel/oxel.selectors';
import { selectTaskOutputFor } from '../../state/oxel/activity.selectors';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { getIdentifierKey } from '../conditions/identifier-key';
import { ownMember } from '../conditions/own-member';
import { PseudoEntity } from '../conditions/pseudo-entity';
import { type OrElse, renderTemplate } from '../templates/rendering/render-template';
import { parseTemplate } from '../templates/syntax/parse-template';
import type { TemplateNode, VariableNode } from '../templates/template-node';
import { FormatService } from './format.service';
import { type ProcessInfo, toProcessInfo } from './process-info';
import { WorkflowMistakesService } from './workflow-mistakes.service';

type OptionalText = WorkflowText | null | undefined;

/** Gives the workflow's texts in the user's language, their templates filled from the records of a process. */
@Injectable({ providedIn: 'root' })
export class InterpolationService {
  /** Entities whose values are never formatted. */
  static readonly PseudoEntities: readonly string[] = [PseudoEntity.Output, PseudoEntity.Process];
  /** Properties that stand for a list of the entity: its records, or its rows with what is joined to them. */
  static readonly ArrayProps: readonly string[] = ['items', 'groups'];

  private readonly store = inject(Store);
  private readonly localization = inject(LocalizationService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly entityData = inject(EntityDataService);
  private readonly formatter = inject(FormatService);
  private readonly mistakes = inject(WorkflowMistakesService);
  private readonly timer = inject(TimerService);

  /**
   * The text as it reads now, for someone to read: an if block that can't be decided is left out, the log tells why, and
   * the rest is filled. Without formatting, a date in it can be read back as the same moment.
   */
  getCustomTextValue(text: OptionalText, context: EntitySelectorContext, format = true): string {
    return this.fill(text, context, format, this.mistakes.orElse);
  }

  /** The text as data. Throws when a part of it can't be filled: whoever writes it decides what that means. */
  getTextForData(text: OptionalText, context: EntitySelectorContext, format = false): string {
    return this.fill(text, context, format);
  }

  /** The text for a field that holds a number: what was typed into a field for texts is the number that it means. */
  getTextForNumber(text: OptionalText, context: EntitySelectorContext): string {
    const locale = this.localization.getFormattingLocale();
    return this.fill(text, context, false, undefined, (typed) => asMeant(typed, locale));
  }

  /**
   * The text for someone to read, now and anew whenever the language, the unit of distances, a value in it or the name
   * of a record that it looks up changes.
   */
  selectCustomTextValue(text: OptionalText, context: EntitySelectorContext): Observable<string> {
    return combineLatest([this.localization.translationChanged, this.appSettings.selectDistanceUnit]).pipe(
      switchMap(([language]) => this.follow(this.getWorkflowLocalizationValue(text, language), context)),
    );
  }

  interpolate(
    nodes: readonly TemplateNode[],
    variables: readonly VariableNode[],
    values: readonly unknown[],
    format = true,
    orElse?: OrElse,
  ): string {
    const identifiers = new Map<string, unknown>();
    variables.forEach((variable, at) => {
      if (variable.e === undefined) return;
      const value = values[at] ?? '';
      identifiers.set(getIdentifierKey(variable), format ? this.formatPlain(value, variable) : value);
    });
    const locale = this.localization.getFormattingLocale();
    return renderTemplate(nodes, { identifiers, locale, orElse });
  }

  /** The value that a template's variable has now. */
  mapValue(context: EntitySelectorContext, { e: entityName, p: property }: VariableNode): unknown {
    if (entityName === undefined) return '';
    if (entityName === PseudoEntity.Output) return this.lastOutputField(context, property);
    if (entityName === PseudoEntity.Process) {
      return fieldOf(this.mapProcessInfo(this.store.selectSnapshot(selectProcess(context))), property);
    }
    const list = { ...context, resolveList: true };
    if (property === 'items') return this.entityData.getEntitiesByContext(list, entityName);
    if (property === 'groups') return this.entityData.getEntityGroupsByContext(list, entityName);
    this.mistakes.expectField(entityName, property);
    return fieldOf(this.entityData.getActive(context, entityName), property);
  }

  /** The values of a template's variable, from now on. The output of a task is read once. */
  mapSelectedValue(context: EntitySelectorContext, variable: VariableNode): Observable<unknown> {
    return this.selectValue(context, variable).pipe(distinctUntilChanged());
  }

  mapProcessInfo(process: ProcessInstance | null): ProcessInfo | null {
    if (!process) return null;
    const instances = this.store.selectSnapshot(selectInstances);
    return toProcessInfo(process, instances, this.store.selectSnapshot(selectRootElements));
  }

  /** Of a list of texts the one in the language, else the one in the default language, else the first. */
  getWorkflowLocalizationValue(text: OptionalText, language?: string | null): string | undefined {
    if (!text || typeof text === 'string') return text ?? undefined;
    const entry =
      text.find(({ lang }) => lang === language) ??
      text.find(({ lang }) => lang === this.localization.getDefaultLanguage()) ??
      text[0];
    return entry?.text;
  }

  private fill(
    text: OptionalText,
    context: EntitySelectorContext,
    format: boolean,
    orElse?: OrElse,
    readOutput = (value: unknown) => value,
  ): string {
    const chosen = this.getWorkflowLocalizationValue(text, this.localization.getLanguage());
    if (!chosen) return '';
    const { variables, templateAst } = parseTemplate(chosen);
    if (!templateAst.length) return chosen;
    const values = variables.map((variable) => {
      const value = this.mapValue(context, variable);
      return variable.e === PseudoEntity.Output ? readOutput(value) : value;
    });
    return this.interpolate(templateAst, variables, values, format, orElse);
  }

  private selectValue(
    context: EntitySelectorContext,
    { e: entityName, p: property }: VariableNode,
  ): Observable<unknown> {
    if (entityName === undefined) return of('');
    if (entityName === PseudoEntity.Output) return of(this.lastOutputField(context, property));
    if (entityName === PseudoEntity.Process) {
      return this.store
        .select(selectProcess(context))
        .pipe(map((process) => fieldOf(this.mapProcessInfo(process), property)));
    }
    const list = { ...context, resolveList: true };
    if (property === 'items') return this.entityData.selectEntitiesByContext(list, entityName);
    if (property === 'groups') return this.entityData.selectEntityGroupsByContext(list, entityName);
    this.mistakes.expectField(entityName, property);
    return this.entityData.selectActive(context, entityName).pipe(map((record) => fieldOf(record, property)));
  }

  private follow(text: string | undefined, context: EntitySelectorContext): Observable<string> {
    if (!text) return of('');
    const { variables, templateAst } = parseTemplate(text);
    if (!templateAst.length) return of(text);
    const values = variables.map((variable) => this.selectShownValue(context, variable));
    return combineLatest([values.length ? combineLatest(values) : of([]), this.selectTime(text)]).pipe(
      map(([values]) => this.interpolate(templateAst, variables, values, true, this.mistakes.orElse)),
      distinctUntilChanged(),
    );
  }

  /** What a text says of the present time changes with every minute. */
  private selectTime(text: string): Observable<unknown> {
    return text.includes('now(') ? this.timer.getMinutelyTimer().pipe(startWith(undefined)) : of(undefined);
  }

  /** The value again, too, whenever the record that it stands for gets another name. */
  private selectShownValue(context: EntitySelectorContext, variable: VariableNode): Observable<unknown> {
    const values = this.mapSelectedValue(context, variable);
    const { e: entityName = '', p: property } = variable;
    if (!isFormatted(variable) || !this.formatter.isLookup(entityName, property)) return values;
    return values.pipe(
      switchMap((value) => this.formatter.selectNames(value, entityName, property).pipe(map(() => value))),
    );
  }

  private lastOutputField({ parentGuid }: EntitySelectorContext, property: string): unknown {
    return fieldOf(this.store.selectSnapshot(selectTaskOutputFor(parentGuid)), property);
  }

  /** Only what is printed as it stands: pipes, conditions and sums work on the raw value. */
  private formatPlain(value: unknown, variable: VariableNode): unknown {
    return isFormatted(variable) ? this.formatter.format(value, variable.e ?? '', variable.p) : value;
  }
}

function isFormatted(variable: VariableNode): boolean {
  return (
    variable._type === 'EXPRESSION' &&
    !variable.pipes.length &&
    !InterpolationService.PseudoEntities.includes(variable.e ?? '') &&
    !InterpolationService.ArrayProps.includes(variable.p)
  );
}

function selectProcess({ parentGuid }: EntitySelectorContext) {
  return createSelector([selectInstances], (instances) => findProcess(instances, parentGuid));
}

function fieldOf(record: object | null, property: string): unknown {
  return record ? ownMember(record, property) : '';
}
