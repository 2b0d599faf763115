import { type ValidatorFn, Validators } from '@angular/forms';
import type { FormElement } from './form-elements';
import { readPattern } from './read-pattern';
import { type Bound, isEvaluator } from './validators/bounds';
import {
  datePartOf,
  dateRangeValidator,
  dateTimeRangeValidator,
  timePartOf,
  timeRangeValidator,
} from './validators/date-range-validators';
import {
  errorMessageValidator,
  lengthRangeValidator,
  numberRangeValidator,
} from './validators/value-validators';

type Validation = (element: FormElement, numberFields: ReadonlySet<string>) => ValidatorFn[];

const validations: Readonly<Record<string, Validation>> = {
  customCheckbox: ({ config }) => (config.required ? [Validators.requiredTrue] : []),
  customInput: (element, numberFields) => [
    ...requiredValidators(element),
    lengthRangeValidator(boundOf(element, 'minLength'), boundOf(element, 'maxLength')),
    numberRangeValidator(boundOf(element, 'min'), boundOf(element, 'max'), numberFields),
    ...dateValidators(element),
    ...patternValidators(element),
  ],
  select: (element) => requiredValidators(element),
  signature: (element) => requiredValidators(element),
  listInput: ({ config: { minItems, maxItems, required } }) => [
    ...(isCount(minItems) || required ? [Validators.required] : []),
    ...(isCount(minItems) ? [Validators.minLength(minItems)] : []),
    ...(isCount(maxItems) ? [Validators.maxLength(maxItems)] : []),
  ],
};

/** @param numberFields the fields of the form whose values expressions read as numbers */
export function validatorsOf(element: FormElement, numberFields: ReadonlySet<string>): ValidatorFn[] {
  const message = element.compiled?.['errorMessage'];
  return [
    ...validations[element.type](element, numberFields),
    ...(isEvaluator(message) ? [errorMessageValidator(message)] : []),
  ];
}

/** What is compiled wins over what is written. */
function boundOf({ compiled, config }: FormElement, name: string): Bound {
  return compiled?.[name] ?? config[name];
}

function requiredValidators({ config }: FormElement): ValidatorFn[] {
  return config.required === true ? [Validators.required] : [];
}

function dateValidators(element: FormElement): ValidatorFn[] {
  const bounds = (kind: string): [Bound, Bound] => [
    boundOf(element, `min${kind}`),
    boundOf(element, `max${kind}`),
  ];
  switch (element.config.inputType) {
    case 'date':
      return [dateRangeValidator(...bounds('Date'))];
    case 'time':
      return [timeRangeValidator(...bounds('Time'))];
    case 'datetime':
      return bounds('DateTime').some((bound) => bound != null)
        ? [dateTimeRangeValidator(...bounds('DateTime'))]
        : [
            dateRangeValidator(...bounds('Date'), datePartOf),
            timeRangeValidator(...bounds('Time'), timePartOf),
          ];
    default:
      return [];
  }
}

function patternValidators({ config }: FormElement): ValidatorFn[] {
  const pattern = readPattern(config.pattern);
  return pattern ? [Validators.pattern(pattern)] : [];
}

function isCount(value: unknown): value is number {
  return typeof value === 'number' && value > 0;
}
