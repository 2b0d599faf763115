import type { FormGroup } from '@angular/forms';
import type { Observable } from 'rxjs';
import type { FormEvaluationContext } from '../../expressions/expression-evaluator';
import type { FormView } from '../../expressions/services/dynamic-condition.service';
import { memoizeByIdentity } from '../../core/utility/functions/memoize-by-identity';
import { expressionValues, type FormValues } from './expression-values';
import type { FormElement } from './form-elements';

/**
 * The form as everything sees it that depends on what is filled in: conditions, limits and messages. A field that is
 * hidden holds nothing, as if there were none; one that is only locked keeps its value.
 */
export class SeenForm {
  constructor(
    private readonly form: FormGroup,
    private readonly elements: readonly FormElement[],
    /** Given where the form is that of a list's entry. */
    private readonly formAround?: () => FormEvaluationContext,
  ) {}

  get changes(): Observable<unknown> {
    return this.form.valueChanges;
  }

  /** While these are hidden. */
  without(hidden: ReadonlySet<unknown>): FormView {
    const values = this.form.getRawValue();
    const fields: Record<string, unknown> = {};
    // Several elements may show the same field.
    for (const element of this.elements) {
      if (!hidden.has(element)) fields[element.outputId] = values[element.outputId];
      else fields[element.outputId] ??= undefined;
    }
    return { fields, read: () => this.contextOf(fields) };
  }

  private readonly contextOf = memoizeByIdentity((fields: FormValues): FormEvaluationContext => {
    const values = expressionValues(fields, this.elements);
    return this.formAround ? { ...this.formAround(), entities: { childValues: values } } : { values };
  });
}
