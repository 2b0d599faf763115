import { type ValidatorFn, Validators } from '@angular/forms';
import type { FormElement } from './form-elements';
import { readPattern } from './read-pattern';
import { type Bound, isEvaluator, type ReadForm } from './validators/bounds';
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
  readableValidator,
} from './validators/value-validators';

type Validation = (element: FormElement, readForm: ReadForm, currentLocale: () => string) => ValidatorFn[];

const validations: Readonly<Record<string, Validation>> = {
  customCheckbox: ({ config }) => (config.required ? [Validators.requiredTrue] : []),
  customInput: (element, readForm, currentLocale) => [
    ...requiredValidators(element),
    readableValidator,
    lengthRangeValidator(boundOf(element, 'minLength'), boundOf(element, 'maxLength'), readForm),
    numberRangeValidator(boundOf(element, 'min'), boundOf(element, 'max'), readForm, currentLocale),
    ...dateValidators(element, readForm),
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

export function validatorsOf(
  element: FormElement,
  readForm: ReadForm,
  currentLocale: () => string,
): ValidatorFn[] {
  const message = element.compiled?.['errorMessage'];
  return [
    ...validations[element.type](element, readForm, currentLocale),
    ...(isEvaluator(message) ? [errorMessageValidator(message, readForm)] : []),
  ];
}

/** What is compiled wins over what is written. */
function boundOf({ compiled, config }: FormElement, name: string): Bound {
  return compiled?.[name] ?? config[name];
}

function requiredValidators({ config }: FormElement): ValidatorFn[] {
  return config.required === true ? [Validators.required] : [];
}

function dateValidators(element: FormElement, readForm: ReadForm): ValidatorFn[] {
  const bounds = (kind: string): [Bound, Bound] => [
    boundOf(element, `min${kind}`),
    boundOf(element, `max${kind}`),
  ];
  switch (element.config.inputType) {
    case 'date':
      return [dateRangeValidator(...bounds('Date'), readForm)];
    case 'time':
      return [timeRangeValidator(...bounds('Time'), readForm)];
    case 'datetime':
      return bounds('DateTime').some((bound) => bound != null)
        ? [dateTimeRangeValidator(...bounds('DateTime'), readForm)]
        : [
            dateRangeValidator(...bounds('Date'), readForm, datePartOf),
            timeRangeValidator(...bounds('Time'), readForm, timePartOf),
          ];
    default:
      return [];
  }
}

function patternValidators({ config }: FormElement): ValidatorFn[] {
  const pattern = readPattern(config.pattern);
  if (!pattern) return [];
  const matches = Validators.pattern(pattern);
  return [(control) => (matchesWithZeros(pattern, control.value) ? null : matches(control))];
}

/**
 * A number keeps no zeros at its end: 12.5 may have been typed as 12.50, where two decimals are wanted. A pattern that
 * takes any letters, too, only counts them: there 12 is no "12.0".
 */
function matchesWithZeros(pattern: RegExp, value: unknown): boolean {
  if (typeof value !== 'number') return false;
  return [1, 2, 3]
    .map((decimals) => value.toFixed(decimals))
    .some((text) => Number(text) === value && pattern.test(text) && !pattern.test('x'.repeat(text.length)));
}

function isCount(value: unknown): value is number {
  return typeof value === 'number' && value > 0;
}
