import { inject, Injectable } from '@angular/core';
import { isString } from '../../core/utility/values/type-tests';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../expressions/services/workflow-mistakes.service';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { fittingValue, isReadField, readText } from './fitting-value';
import type { FormElement } from './form-elements';

/** What stands in the fields of a new form. */
@Injectable({ providedIn: 'root' })
export class InitialValues {
  private readonly interpolation = inject(InterpolationService);
  private readonly mistakes = inject(WorkflowMistakesService);

  of(element: FormElement, context: EntitySelectorContext): unknown {
    const { config } = element;
    switch (element.type) {
      case 'customCheckbox':
        return config.checked === true;
      case 'select':
        return fittingValue(element, config.defaultValue) ?? '';
      case 'listInput':
        return [];
      case 'signature':
        return config['signatureType'] === 'report' && isString(config['value']) ? config['value'] : '';
      default:
        return readText(element, this.textOf(element, context));
    }
  }

  /** Dates and numbers of records are taken as they are, not as they are written for people. */
  private textOf(element: FormElement, context: EntitySelectorContext): string {
    const { initialValue } = element.config;
    if (element.isFilled || typeof initialValue === 'number') return String(initialValue ?? '');
    // A text that can't be filled leaves its field empty; the screen stands all the same.
    return this.mistakes.orElse(
      () => this.interpolation.getCustomTextValue(initialValue, context, !isReadField(element)),
      '',
    );
  }
}
