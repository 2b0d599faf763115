import type { FormGroup } from '@angular/forms';
import type { Observable } from 'rxjs';
import type { FormEvaluationContext } from '../../expressions/expression-evaluator';
import type { FormView } from '../../expressions/services/dynamic-condition.service';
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

  /** As it is just now, while these are hidden. */
  without(hidden: ReadonlySet<unknown>): FormView {
    return this.look()(hidden);
  }

  /** The same for whoever has yet to find out what is hidden: the fields are read once. */
  look(): (hidden: ReadonlySet<unknown>) => FormView {
    const fields = this.form.getRawValue();
    const values = expressionValues(fields, this.elements);
    return (hidden) => {
      const seenValues = this.takeOut(hidden, values);
      return { fields: this.takeOut(hidden, fields), read: () => this.contextOf(seenValues) };
    };
  }

  private takeOut(hidden: ReadonlySet<unknown>, values: FormValues): FormValues {
    const seen: Record<string, unknown> = {};
    for (const element of this.elements) {
      const { outputId } = element;
      // Several elements may show the same field.
      seen[outputId] = hidden.has(element) ? seen[outputId] : values[outputId];
    }
    return seen;
  }

  private contextOf(values: FormValues): FormEvaluationContext {
    return this.formAround ? { ...this.formAround(), entities: { childValues: values } } : { values };
  }
}
