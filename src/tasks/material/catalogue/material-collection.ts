import { computed, inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { groupBy } from '../../../core/utility/records/lists';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import type { MaterialFact } from '../list/material-facts.component';
import { MaterialCatalogue } from '../records/material-catalogue';
import type { MaterialRow } from '../records/material-row';
import { roundQuantity, sumOf } from '../records/quantities';
import { availableFor, VanStock } from '../records/van-stock';

/** A material with what is on the van and what is still to come. */
export interface MaterialCollectionItem extends MaterialRow {
  readonly stockQuantity: number;
  readonly stockOrdered: number;
}

/** The catalogue as those who order see it. */
@Injectable({ providedIn: 'root' })
export class MaterialCollection {
  private readonly catalogue = inject(MaterialCatalogue);
  private readonly van = inject(VanStock);
  private readonly orders = inject(Store).selectSignal(selectEntityList('MaterialOrder'));

  readonly items = computed((): readonly MaterialCollectionItem[] => {
    const onVan = this.van.quantities();
    const arrivals = this.van.arrivals();
    const orders = groupBy(this.orders(), ({ MaterialMasterNr }) => MaterialMasterNr);
    return this.catalogue.materials().map((row) => ({
      MaterialMaster: row.MaterialMaster,
      MaterialGroup: row.MaterialGroup,
      stockQuantity: availableFor([], onVan.get(row.MaterialMaster.NR)),
      stockOrdered: sumOf([
        ...(orders.get(row.MaterialMaster.NR) ?? []).map(({ Remaining }) => Remaining),
        -(arrivals.get(row.MaterialMaster.NR) ?? 0),
      ]),
    }));
  });
}

export function factsOf({
  MaterialMaster,
  stockQuantity,
  stockOrdered,
}: MaterialCollectionItem): MaterialFact[] {
  const { Unit: unit, MinimumStock = 0 } = MaterialMaster;
  return [
    { label: 'material_carstock_label', value: stockQuantity, unit },
    { label: 'material_booking_ordered', value: stockOrdered, unit },
    ...(MinimumStock > 0 ? [{ label: 'material_stock_minimumstock', value: MinimumStock, unit }] : []),
  ];
}

/** What is missing to the minimum stock, with everything ordered. */
export function shortfallOf({ MaterialMaster, stockQuantity, stockOrdered }: MaterialCollectionItem): number {
  return roundQuantity((MaterialMaster.MinimumStock ?? 0) - stockOrdered - stockQuantity);
}

/** Teams are written as "3,12". No team gets nothing. */
export function isForTeam({ MaterialMaster }: MaterialCollectionItem, teamNr: number | null): boolean {
  const teams = (MaterialMaster.Teams ?? '').split(',').filter((team) => team.trim());
  return !!teamNr && teams.some((team) => Number(team) === teamNr);
}
