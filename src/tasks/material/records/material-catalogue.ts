import { computed, inject, Injectable, type Signal } from '@angular/core';
import { Store } from '@ngxs/store';
import { selectApp } from '../../../state/app/app.selectors';
import { selectEntityGroups, selectEntityList } from '../../../state/entities/entities.selectors';
import { type MaterialRow, sortMaterials } from './material-row';

/** Every material that the device knows, and who has it on his van. */
@Injectable({ providedIn: 'root' })
export class MaterialCatalogue {
  private readonly store = inject(Store);
  private readonly resource = this.store.selectSignal(selectApp.activeResource);
  private readonly engineers = this.store.selectSignal(selectEntityList('Engineer'));
  private readonly groups = this.store.selectSignal(
    selectEntityGroups(['MaterialMaster', 'MaterialGroup'], 'MaterialMaster'),
  ) as Signal<readonly MaterialRow[]>;

  readonly materials = computed(() => sortMaterials(this.groups()));

  /** Null for who is no engineer: without a van. */
  readonly engineerNr = computed(() => {
    const id = this.resource();
    return this.engineers().find((engineer) => engineer.Id === id)?.Nr ?? null;
  });
}
