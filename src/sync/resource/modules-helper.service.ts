import { inject, Injectable } from '@angular/core';
import { createSelector, Store } from '@ngxs/store';
import { selectEntityList } from '../../state/entities/entities.selectors';

const driverModules: readonly (string | undefined)[] = ['M_DRIVERLOGIN', 'M_PLOQ'];

/** True where drivers log in, and the engineer is whoever's tour they drive. */
export const selectIsUsingDriverEntity = createSelector([selectEntityList('Module')], (modules) =>
  modules.some(({ Name }) => driverModules.includes(Name?.toUpperCase())),
);

/** True where the server has this module, however it writes its name. */
export function selectModuleEnabled(name: string) {
  return createSelector([selectEntityList('Module')], (modules) =>
    modules.some(({ Name }) => Name?.toLowerCase() === name.toLowerCase()),
  );
}

/** Answers which of the server's modules are in use. */
@Injectable({ providedIn: 'root' })
export class ModulesHelperService {
  private readonly store = inject(Store);

  isUsingDriverEntity(): boolean {
    return this.store.selectSnapshot(selectIsUsingDriverEntity);
  }
}
