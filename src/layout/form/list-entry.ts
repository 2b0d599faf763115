import { FormControl, FormGroup } from '@angular/forms';
import type { FormValues } from './expression-values';

/** An entry of a list: a control for each of its values. */
export function listEntry(values: FormValues): FormGroup<Record<string, FormControl>> {
  return new FormGroup(
    Object.fromEntries(Object.entries(values).map(([name, value]) => [name, new FormControl(value)])),
  );
}
