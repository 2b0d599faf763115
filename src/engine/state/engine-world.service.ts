import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { EntityId } from '../../core/entities/entity-slice';
import { collectConditionIdentifiers } from '../../expressions/conditions/collect-condition-identifiers';
import { evaluateCondition } from '../../expressions/conditions/evaluate-condition';
import { ownMember } from '../../expressions/conditions/own-member';
import { PseudoEntity } from '../../expressions/conditions/pseudo-entity';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../expressions/services/workflow-mistakes.service';
import { parseTemplate } from '../../expressions/templates/syntax/parse-template';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import type { FlowElement } from '../../state/oxel/definitions/workflow-definitions';
import type { WorkflowText } from '../../state/oxel/definitions/workflow-text';
import { selectRootProcessConfigs } from '../../state/oxel/oxel.selectors';
import type { ProcessInstance } from '../../state/oxel/instances';
import type { TaskOutput } from '../../state/oxel/task-output';
import type { WorkLevel } from '../../state/oxel/work-levels';
import { EnteredWork } from '../../sync/data/entered-work';
import { EntityDataService } from '../../sync/data/entity-data.service';
import { DYNAMIC_COMPONENT_MANIFESTS } from '../hosting/dynamic-component-manifest';
import type { ConditionReader, EngineWorld, LookupContext } from '../operators/run/engine-world';
import { PortraitLock } from './portrait-lock';

/** Answers the engine's questions from the stores and the language services. */
@Injectable({ providedIn: 'root' })
export class EngineWorldService implements EngineWorld {
  private readonly store = inject(Store);
  private readonly entityData = inject(EntityDataService);
  private readonly interpolation = inject(InterpolationService);
  private readonly mistakes = inject(WorkflowMistakesService);
  private readonly localization = inject(LocalizationService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly portraitLock = inject(PortraitLock, { optional: true });
  private readonly enteredWork = inject(EnteredWork);
  private readonly screens = inject(DYNAMIC_COMPONENT_MANIFESTS, { optional: true });

  isToBeSettled(process: ProcessInstance): boolean {
    return this.enteredWork.isToBeSettled(process);
  }

  getRecord(entityName: string, id: EntityId) {
    return this.entityData.getById(entityName, id);
  }

  getActiveResourceNr(): EntityId | null {
    const { activeResourceId } = this.appSettings;
    const engineers = this.entityData.getAllEntityItems('Engineer');
    return engineers.find((engineer) => engineer.Id === activeResourceId)?.Nr ?? null;
  }

  getRecordAt(levels: readonly WorkLevel[], entityName: string) {
    return this.entityData.getRecordAt(levels, entityName);
  }

  getEntitiesByContext(context: LookupContext, entityName: string) {
    return this.entityData.getEntitiesByContext(context, entityName);
  }

  isConditionTrue(condition: ConditionNode, readValue: ConditionReader): boolean {
    const identifiers = new Map<string, unknown>();
    const quantifierSets = new Map<string, unknown>();
    const read: ConditionReader = (entityName, property, quantified) => {
      if (!quantified && entityName !== PseudoEntity.Output) this.mistakes.expectField(entityName, property);
      return readValue(entityName, property, quantified);
    };
    collectConditionIdentifiers(condition, read, identifiers, quantifierSets);
    const locale = this.localization.getFormattingLocale();
    return evaluateCondition(condition, { identifiers, quantifierSets, locale });
  }

  whyEmpty({ impl = '', layoutTemplates }: FlowElement): string | undefined {
    const screen = this.screens?.find(({ componentId }) => componentId === impl);
    if (this.screens && !screen) return `there is no screen "${impl}"`;
    return screen?.isDrawn && !layoutTemplates?.['base'] ? `"${impl}" needs layoutTemplates.base` : undefined;
  }

  tellMistake(message: string): void {
    this.mistakes.tell(message);
  }

  /**
   * The stores don't know the output yet that the engine has just been given. A text that can't be filled is empty: the
   * step must go on.
   */
  renderText(text: WorkflowText, context: LookupContext, output: TaskOutput | null): string {
    const language = this.localization.getLanguage();
    const chosen = this.interpolation.getWorkflowLocalizationValue(text, language) ?? '';
    const { variables, templateAst } = parseTemplate(chosen);
    if (!variables.length) return chosen;
    const values = variables.map((variable) =>
      variable.e === PseudoEntity.Output
        ? ownMember(output, variable.p)
        : this.interpolation.mapValue(context, variable),
    );
    return this.mistakes.orElse(
      () => this.interpolation.interpolate(templateAst, variables, values, false),
      '',
    );
  }

  setupRootProcess(): void {
    const configs = this.store.selectSnapshot(selectRootProcessConfigs);
    if (configs?.['disableLandscapeOrientation'] === true) {
      void this.portraitLock?.lockDeviceOrientationToPortrait();
    }
  }
}
