import type { FormGroup } from '@angular/forms';
import type { FormValues } from '../../layout/form/expression-values';
import { itemsIn } from '../form/form-items';
import type { PellForm } from '../form/pell-form';

/**
 * What a report says. Hidden fields keep what was typed into them, but for signatures: nobody has signed a paper on which
 * his name doesn't stand.
 */
export function filledInValues(form: FormGroup, pellForm: PellForm | null): FormValues {
  const hidden = signatureIdsOf(pellForm).filter((id) => form.get([id])?.disabled);
  return { ...form.getRawValue(), ...Object.fromEntries(hidden.map((id) => [id, ''])) };
}

export function isSigned(form: FormGroup, pellForm: PellForm | null): boolean {
  const values = filledInValues(form, pellForm);
  return signatureIdsOf(pellForm).some((id) => values[id]);
}

function signatureIdsOf(pellForm: PellForm | null): readonly string[] {
  const items = pellForm ? itemsIn(pellForm).map(({ item }) => item) : [];
  return items.flatMap((item) => (item.type === 'signatureInput' ? item.id : []));
}
