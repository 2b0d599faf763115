import { computed, type Signal } from '@angular/core';
import type { Store, TypedSelector } from '@ngxs/store';

/** Follows a selector that is made for a value which changes itself, such as the guid of the activity shown. */
export function selectSignalFor<Value, Selected>(
  store: Store,
  value: Signal<Value>,
  selectorFor: (value: Value) => TypedSelector<Selected>,
): Signal<Selected> {
  const selected = computed(() => store.selectSignal(selectorFor(value())));
  return computed(() => selected()());
}
