/*
 * Builds a new parser for each request, from the active task, task type and engineer of the given
 * context and from option lists over the synchronised records. The constants are filled once, when
 * the parser is made, so a caller who needs other records has to ask for another parser. The
 * locale is handed over as a function instead, so a parser that already exists follows a change of
 * language.
 */
import { inject, Injectable } from '@angular/core';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { definitionSources } from '../form/definition-sources';
import type { PellForm } from '../form/pell-form';
import { buildPellFormConstants, type ConstantValues, type SourceRecords } from './build-constants';
import { customOptionsOf, optionsOf } from './option-lists';
import { PellFormParser } from './pell-form-parser';
import { reportConstantsTemplate } from './report-constants-template';

/** Makes the reader of a form's expressions, who knows the call as it is at that moment. */
@Injectable({ providedIn: 'root' })
export class ExpressionParserService {
  private readonly entityData = inject(EntityDataService);
  private readonly localization = inject(LocalizationService);

  getParser(context: EntitySelectorContext, definitions?: PellForm['definitions']): PellFormParser {
    return new PellFormParser(
      this.getParserConstants(context),
      () => this.localization.getFormattingLocale(),
      definitionSources(definitions),
    );
  }

  private getParserConstants(context: EntitySelectorContext): ConstantValues {
    const filled = buildPellFormConstants(reportConstantsTemplate, this.getRequiredPellFormEntities(context));
    // The order of the spreads matters: the template already holds empty placeholders under the
    // names of the option lists, and the later spread replaces them. Names that have no list here,
    // such as the columns, stay.
    return { ...filled, constants: { ...(filled['constants'] as ConstantValues), ...this.optionLists() } };
  }

  private getRequiredPellFormEntities(context: EntitySelectorContext): SourceRecords {
    return {
      Task: this.entityData.getActive(context, 'Task'),
      TaskType: this.entityData.getActive(context, 'TaskType'),
      Engineer: this.entityData.getActive(context, 'Engineer'),
    };
  }

  private optionLists(): ConstantValues {
    // Looked up by the group number that a service carries. A number without an entry gives
    // undefined, from which optionsOf makes a null group.
    const serviceGroups = this.entityData.getEntitiesMap('SCServiceGroup');
    const materialGroups = this.entityData.getEntitiesMap('MaterialGroup');
    // Bound because the method is called below without its object and would lose its "this".
    const all = this.entityData.getAllEntityItems.bind(this.entityData);
    return {
      engineerDisplayIdOptions: optionsOf(all('Engineer')),
      taskTypeDisplayIdOptions: optionsOf(all('TaskType')),
      serviceDisplayIdOptions: optionsOf(
        all('SCService'),
        ({ ServiceGroup_Nr }) => serviceGroups[ServiceGroup_Nr ?? ''],
      ),
      serviceGroupOptions: optionsOf(all('SCServiceGroup')),
      materialDisplayIdOptions: optionsOf(
        all('MaterialMaster'),
        ({ GroupNr }) => materialGroups[GroupNr ?? ''],
      ),
      materialGroupOptions: optionsOf(all('MaterialGroup')),
      customOptions: customOptionsOf(all('ReportDictionary')),
    };
  }
}
