import { inject, Injector, runInInjectionContext } from '@angular/core';
import { giveWay } from '../../core/utility/functions/give-way';

/** Does the work in a task of its own, so that a slow phone can answer before. It may inject as its caller may. */
export async function inOwnPiece<T>(work: () => T): Promise<Awaited<T>> {
  const injector = inject(Injector);
  await giveWay();
  return await runInInjectionContext(injector, work);
}
