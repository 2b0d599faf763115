import { computed, inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import type { MaterialPosting, MaterialStock } from '../../../core/entities/entity-types';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { groupBy } from '../../../core/utility/records/lists';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import { MaterialCatalogue } from './material-catalogue';
import { MaterialUnderWay } from './material-under-way';
import { quantityIn, sumOf } from './quantities';

const { enummaterialtabletype_engineer: van } = EnumMaterialTableType;

type Amount = readonly [materialNr: number, quantity: number];

/** By the numbers of the materials. */
export type Quantities = ReadonlyMap<number, number>;

/** What the office knows to be on the technician's van, with what has left it and arrived on it here meanwhile. */
@Injectable({ providedIn: 'root' })
export class VanStock {
  private readonly store = inject(Store);
  private readonly catalogue = inject(MaterialCatalogue);
  private readonly underWay = inject(MaterialUnderWay);
  private readonly stocks = this.store.selectSignal(selectEntityList('MaterialStock'));
  private readonly postings = this.store.selectSignal(selectEntityList('MaterialPosting'));

  private readonly known = computed(() => {
    const engineerNr = this.catalogue.engineerNr();
    return this.stocks().filter((stock) => isOnVan(stock, engineerNr));
  });
  private readonly arrived = computed(() =>
    this.postings()
      .filter((posting) => this.hasArrived(posting))
      .map(({ MaterialMaster = 0, Quantity = 0 }): Amount => [MaterialMaster, Quantity]),
  );
  private readonly left = computed(() =>
    this.postings()
      .filter(isLeavingVan)
      .map(({ MaterialMaster = 0, Quantity = 0 }): Amount => [MaterialMaster, -Quantity]),
  );

  readonly arrivals = computed(() => addUp(this.arrived()));
  /** By how much there is more than the office knows, or less. */
  readonly changes = computed(() => addUp([...this.arrived(), ...this.left()]));
  readonly quantities = computed(() => {
    const known = this.known().map(({ MaterialMasterNr = 0, Quantity = 0 }): Amount => [
      MaterialMasterNr,
      Quantity,
    ]);
    return addUp([...known, ...this.arrived(), ...this.left()]);
  });

  /** Materials that the van never had: the office has no stock of them there yet. */
  readonly newOnes = computed(() => {
    const arrivals = this.arrivals();
    const TypNr = this.catalogue.engineerNr() ?? 0;
    return this.catalogue
      .materials()
      .filter(({ MaterialMaster: { NR } }) => arrivals.has(NR) && !this.find(NR))
      .map((row) => {
        const { NR } = row.MaterialMaster;
        return { ...row, MaterialStock: { NR: -NR, MaterialMasterNr: NR, Typ: van, TypNr, Quantity: 0 } };
      });
  });

  find(materialNr: number | undefined): MaterialStock | undefined {
    return this.known().find(({ MaterialMasterNr }) => MaterialMasterNr === materialNr);
  }

  /** The office has to be told so before it is told of a use. */
  private hasArrived({ NR, ToType }: MaterialPosting): boolean {
    return NR < 0 && ToType === van && !this.underWay.isOnlyHere('MaterialPosting', NR);
  }
}

function addUp(amounts: readonly Amount[]): Quantities {
  const byMaterial = groupBy(amounts, ([materialNr]) => materialNr);
  return new Map([...byMaterial].map(([nr, ofMaterial]) => [nr, sumOf(ofMaterial.map(([, some]) => some))]));
}

/** As long as the office has not taken the booking, its stock is the one before. */
export function isLeavingVan({ NR, FromType }: MaterialPosting): boolean {
  return NR < 0 && FromType === van;
}

/** A store may have the engineer's number, too. */
export function isOnVan(stock: MaterialStock | undefined, engineerNr: number | null): boolean {
  return engineerNr !== null && stock?.Typ === van && stock.TypNr === engineerNr;
}

/**
 * What a call can have of a material.
 *
 * @param open its bookings on the call that can still be changed: they are in hand
 */
export function availableFor(open: readonly MaterialPosting[], onVan = 0): number {
  return Math.max(sumOf([onVan, quantityIn(open.filter(isLeavingVan))]), 0);
}
