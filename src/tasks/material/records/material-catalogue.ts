import { computed, inject, Injectable, type Signal } from '@angular/core';
import { Store } from '@ngxs/store';
import type { MaterialPosting, MaterialStock } from '../../../core/entities/entity-types';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { groupBy } from '../../../core/utility/records/lists';
import { selectApp } from '../../../state/app/app.selectors';
import { selectEntityGroups, selectEntityList } from '../../../state/entities/entities.selectors';
import { type MaterialRow, sortMaterials } from './material-row';
import { quantityIn } from './quantities';

/** Every material that the device knows, and what of it is on the technician's van. */
@Injectable({ providedIn: 'root' })
export class MaterialCatalogue {
  private readonly store = inject(Store);
  private readonly resource = this.store.selectSignal(selectApp.activeResource);
  private readonly engineers = this.store.selectSignal(selectEntityList('Engineer'));
  private readonly stocks = this.store.selectSignal(selectEntityList('MaterialStock'));
  private readonly groups = this.store.selectSignal(
    selectEntityGroups(['MaterialMaster', 'MaterialGroup'], 'MaterialMaster'),
  ) as Signal<readonly MaterialRow[]>;

  readonly materials = computed(() => sortMaterials(this.groups()));

  /** Null for who is no engineer: without a van. */
  readonly engineerNr = computed(() => {
    const id = this.resource();
    return this.engineers().find((engineer) => engineer.Id === id)?.Nr ?? null;
  });

  /** By the numbers of the materials. */
  readonly onVan = computed((): ReadonlyMap<number, number> => {
    const engineerNr = this.engineerNr();
    const own = this.stocks().filter((stock) => isOnVan(stock, engineerNr));
    const byMaterial = groupBy(own, ({ MaterialMasterNr }) => MaterialMasterNr ?? 0);
    return new Map([...byMaterial].map(([nr, stocks]) => [nr, quantityIn(stocks)]));
  });
}

/** Of a booking that is under way: the van's stock is still the one before it. */
export function isLeavingVan({ NR, FromType }: MaterialPosting): boolean {
  return NR < 0 && FromType === EnumMaterialTableType.enummaterialtabletype_engineer;
}

/** A store may have the engineer's number, too. */
export function isOnVan(stock: MaterialStock | undefined, engineerNr: number | null): boolean {
  return (
    engineerNr !== null &&
    stock?.Typ === EnumMaterialTableType.enummaterialtabletype_engineer &&
    stock.TypNr === engineerNr
  );
}
