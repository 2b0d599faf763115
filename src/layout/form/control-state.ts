import type { AbstractControl, ValidationErrors } from '@angular/forms';
import { type Signal, signal } from '@angular/core';
import { memoizeByIdentity } from '../../core/utility/functions/memoize-by-identity';

export interface ControlState {
  readonly value: unknown;
  readonly errors: ValidationErrors | null;
  readonly touched: boolean;
  readonly disabled: boolean;
  /** Wrong, and the technician has been there. */
  readonly isMarkedWrong: boolean;
}

/** How a control stands, for templates and what they are reckoned from. */
export const controlState = memoizeByIdentity((control: AbstractControl): Signal<ControlState> => {
  const state = signal(stateOf(control));
  // Ends with the control itself.
  control.events.subscribe(() => state.set(stateOf(control)));
  return state.asReadonly();
});

function stateOf({ value, errors, touched, disabled, invalid }: AbstractControl): ControlState {
  return { value, errors, touched, disabled, isMarkedWrong: touched && invalid };
}
