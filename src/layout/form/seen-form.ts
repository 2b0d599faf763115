import type { FormGroup } from '@angular/forms';
import { merge, type Observable } from 'rxjs';
import type { FormEvaluationContext } from '../../expressions/expression-evaluator';
import type { FormView } from '../../expressions/services/dynamic-condition.service';
import type { ElementConfig, ElementTemplate } from '../model/layout-template';
import { expressionValues, type FormValues } from './expression-values';
import type { FormElement } from './form-elements';
import type { RecordFields } from './records/record-fields';

/**
 * The form as everything sees it that depends on what is filled in: conditions, limits and messages. A field that is
 * hidden holds nothing, as if there were none; one that is only locked keeps its value.
 */
export class SeenForm {
  constructor(
    private readonly form: FormGroup,
    private readonly elements: readonly FormElement[],
    private readonly records: RecordFields,
    /** Given where the form is that of a list's entry. */
    private readonly formAround?: () => FormEvaluationContext,
  ) {}

  get changes(): Observable<unknown> {
    return merge(this.form.valueChanges, this.records.controls.valueChanges);
  }

  /** As it is just now, while these are hidden. */
  without(hidden: ReadonlySet<unknown>): FormView {
    return this.look()(hidden);
  }

  /** The same for whoever has yet to find out what is hidden: the fields are read once. */
  look(): (hidden: ReadonlySet<unknown>) => FormView {
    const fields = this.form.getRawValue();
    const values = expressionValues(fields, this.elements);
    const recordValues = this.records.outputValues();
    return (hidden) => {
      const seenValues = takeOut(hidden, this.elements, values);
      const seenOfRecords = takeOut(hidden, this.records.elements, recordValues);
      return {
        // In the order of the task's output, where fields of the form come last.
        fields: takeOut(hidden, this.elements, fields, seenOfRecords),
        read: () => this.contextOf(seenValues),
      };
    };
  }

  /** An entry's own fields stand before those around it that are called the same. */
  private contextOf(values: FormValues): FormEvaluationContext {
    if (!this.formAround) return { values };
    const around = this.formAround();
    return { ...around, values: { ...around.values, ...values }, entities: { childValues: values } };
  }
}

function takeOut(
  hidden: ReadonlySet<unknown>,
  elements: readonly ElementTemplate<ElementConfig>[],
  values: FormValues,
  others: FormValues = {},
): FormValues {
  const seen: Record<string, unknown> = { ...others };
  for (const element of elements) {
    const { outputId } = element;
    // Several elements may show the same field.
    seen[outputId] = hidden.has(element) ? seen[outputId] : values[outputId];
  }
  return seen;
}
