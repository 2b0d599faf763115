import { computed, DestroyRef, inject, type Signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { type Observable, Subject, takeUntil } from 'rxjs';

/**
 * The latest value of a stream that depends on signals: it is opened when first read, and anew when a signal changes
 * that `open` reads. Undefined as long as the stream has given nothing.
 */
export function latestOf<Value>(open: () => Observable<Value>): Signal<Value | undefined> {
  const destroyed = inject(DestroyRef);
  const reopened = new Subject<void>();
  const latest = computed(() => {
    const stream = open();
    return untracked(() => {
      reopened.next();
      return toSignal(stream.pipe(takeUntil(reopened), takeUntilDestroyed(destroyed)), {
        manualCleanup: true,
      });
    });
  });
  return computed(() => latest()());
}
