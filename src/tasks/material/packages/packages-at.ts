import { computed, type Signal } from '@angular/core';
import type { Store } from '@ngxs/store';
import type { Task } from '../../../core/entities/entity-types';
import { TaskArticleTypePath } from '../../../core/entities/relations/relation-paths';
import { selectSignalFor } from '../../../engine/hosting/select-signal-for';
import { selectEntityGroups, selectEntityList } from '../../../state/entities/entities.selectors';
import type { PackageRow } from './package-rows';

/** The packages of all calls that a stop is about. */
export function packagesAt(
  store: Store,
  stop: Signal<Task | null | undefined>,
  callsAt: (stop: Task, calls: readonly Task[]) => readonly number[],
): Signal<readonly PackageRow[]> {
  const known = store.selectSignal(selectEntityList('Task'));
  const calls = computed(
    () => {
      const call = stop();
      return call ? callsAt(call, known()) : [];
    },
    { equal: (a, b) => String(a) === String(b) },
  );
  return selectSignalFor(store, calls, (numbers) =>
    selectEntityGroups(TaskArticleTypePath, 'PurchasePackage', [], numbers.length ? numbers : () => false),
  ) as Signal<readonly PackageRow[]>;
}
