import { computed, type Signal, signal, untracked } from '@angular/core';

/** True from a tap on a button or row until what it has started has ended or failed. */
export interface BusySignal extends Signal<boolean> {
  /** Does nothing while the same is under way; what is the same, `what` tells. */
  during(work: () => Promise<unknown>, what?: string): Promise<void>;
}

export function busySignal(): BusySignal {
  const underWay = signal<readonly string[]>([]);
  const during = async (work: () => Promise<unknown>, what = ''): Promise<void> => {
    if (untracked(underWay).includes(what)) return;
    underWay.update((all) => [...all, what]);
    try {
      await work();
    } finally {
      underWay.update((all) => all.filter((one) => one !== what));
    }
  };
  return Object.assign(
    computed(() => underWay().length > 0),
    { during },
  );
}
