import type { AbstractControl, ValidationErrors, ValidatorFn } from '@angular/forms';
import { asMeant } from '../../../core/format/typed-number';
import { parseDecimal } from '../../../core/utility/values/numbers';
import { isString } from '../../../core/utility/values/type-tests';
import type { ExpressionEvaluator } from '../../../expressions/expression-evaluator';
import { type Bound, type ReadForm, resolveBound, resolveNumberBound } from './bounds';

/** The empty text is a text of length 0: with a least length it fails, required or not. */
export function lengthRangeValidator(minLength: Bound, maxLength: Bound, readForm: ReadForm): ValidatorFn {
  return (control) => {
    if (!isString(control.value)) return null;
    const actualLength = control.value.length;
    const [min, max] = [minLength, maxLength].map((bound) => {
      const limit = resolveBound(bound, actualLength, readForm);
      return typeof limit === 'number' ? limit : null;
    });
    return errorsIn({
      minlength: min !== null && actualLength < min && { requiredLength: min, actualLength },
      maxlength: max !== null && actualLength > max && { requiredLength: max, actualLength },
    });
  };
}

/** Holds for every text that begins with a number. */
export function numberRangeValidator(
  minimum: Bound,
  maximum: Bound,
  readForm: ReadForm,
  currentLocale: () => string,
): ValidatorFn {
  return (control) => {
    const locale = currentLocale();
    const actual = parseDecimal(asMeant(control.value, locale));
    if (actual === null) return null;
    const [min, max] = [minimum, maximum].map((bound) => resolveNumberBound(bound, actual, readForm, locale));
    return errorsIn({
      min: min !== null && actual < min && { min, actual },
      max: max !== null && actual > max && { max, actual },
    });
  };
}

/** The form's own sentence on what is wrong; none means that nothing is. */
export function errorMessageValidator(evaluator: ExpressionEvaluator, readForm: ReadForm): ValidatorFn {
  return (control) => {
    if (control.value === undefined) return null;
    const message = evaluator.evaluate(readForm(control.value));
    return errorsIn({ errorMessage: isString(message) && message !== '' && message });
  };
}

/** Null stands in a field for what was typed and is no number, date or time. */
export function readableValidator(control: AbstractControl): ValidationErrors | null {
  return control.value === null ? { unreadable: true } : null;
}

function errorsIn(found: Readonly<Record<string, unknown>>): Record<string, unknown> | null {
  const errors = Object.entries(found).filter(([, error]) => error !== false);
  return errors.length ? Object.fromEntries(errors) : null;
}
