import type { FormGroup } from '@angular/forms';
import type { FormValues } from '../../layout/form/expression-values';
import { itemsIn } from '../form/form-items';
import type { PellForm } from '../form/pell-form';

/**
 * What a report says. Hidden fields keep what was typed into them, but for signatures: nobody has signed a paper on which
 * his name doesn't stand.
 */
export function filledInValues(form: FormGroup, pellForm: PellForm | null): FormValues {
  const items = pellForm ? itemsIn(pellForm).map(({ item }) => item) : [];
  const hidden = items.flatMap((item) =>
    item.type === 'signatureInput' && form.get([item.id])?.disabled ? [[item.id, '']] : [],
  );
  return { ...form.getRawValue(), ...Object.fromEntries(hidden) };
}
