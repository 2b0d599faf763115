import { inject, Injectable } from '@angular/core';
import { formatWithLocale } from '../../core/dates/date-texts';
import { isTimeString } from '../../core/dates/date-tests';
import { toLocalIsoMinutes } from '../../core/dates/iso-texts';
import { parseDayMonthYear, readDate } from '../../core/dates/server-dates';
import { parseDecimal } from '../../core/utility/values/numbers';
import { isString } from '../../core/utility/values/type-tests';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../expressions/services/workflow-mistakes.service';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import type { FormElement } from './form-elements';

/** How the texts of fields that aren't for texts are read; what isn't readable leaves them empty. */
const readers: Readonly<Record<string, (text: string) => unknown>> = {
  number: (text) => parseDecimal(text) ?? '',
  date: (text) => {
    const day = parseDayMonthYear(text);
    return day ? formatWithLocale(day, 'yyyy-MM-dd') : '';
  },
  time: (text) => (isTimeString(text) ? text : formatWithLocale(readDate(text), 'HH:mm')),
  datetime: (text) => toLocalIsoMinutes(readDate(text)),
};

/** What stands in the fields of a new form. */
@Injectable({ providedIn: 'root' })
export class InitialValues {
  private readonly interpolation = inject(InterpolationService);
  private readonly mistakes = inject(WorkflowMistakesService);

  of({ type, config }: FormElement, context: EntitySelectorContext): unknown {
    switch (type) {
      case 'customCheckbox':
        return config.checked === true;
      case 'select':
        return config.defaultValue ?? '';
      case 'signature':
        return config['signatureType'] === 'report' && isString(config['value']) ? config['value'] : '';
      default:
        return this.readText(config, context);
    }
  }

  /** Dates and numbers of records are taken as they are, not as they are written for people. */
  private readText({ initialValue, inputType = '' }: FormElement['config'], context: EntitySelectorContext) {
    const read = Object.hasOwn(readers, inputType) ? readers[inputType] : null;
    // A text that can't be filled leaves its field empty; the screen stands all the same.
    const text = this.mistakes.orElse(
      () => this.interpolation.getCustomTextValue(initialValue, context, !read),
      '',
    );
    return read && text ? read(text) : text;
  }
}
