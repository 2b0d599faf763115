import { inject, Injectable } from '@angular/core';
import { Actions, ofActionSuccessful, Store } from '@ngxs/store';
import { merge, pairwise, type Subscription, tap } from 'rxjs';
import type { EntityRecord } from '../../../core/entities/entity-slice';
import type { PurchasePackage } from '../../../core/entities/entity-types';
import type { EnumPackageHandlingState } from '../../../core/entities/enums/material/enum-package-handling-state';
import { LeftValuesService } from '../../../layout/form/left-values.service';
import { ApplyWorkerChange } from '../../../state/entities/entities.actions';
import { selectEntitiesMap } from '../../../state/entities/entities.selectors';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import type { HandlingField } from './package-stop';

type Packages = Readonly<Record<string, PurchasePackage>>;

const handlingFields: readonly HandlingField[] = [
  'pickUpPackageHandlingState',
  'deliveryPackageHandlingState',
];

const settingName = 'packageMarks';

/**
 * The marks of loaded, delivered and missing packages. They stay on this device until a stop is reported: the server
 * knows nothing of them, and a package that it sends again comes without, also after a logout.
 */
@Injectable({ providedIn: 'root' })
export class PackageMarksService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly actions = inject(Actions);
  private readonly entityData = inject(EntityDataService);
  private readonly leftValues = inject(LeftValuesService);
  /** As they were before the last change. */
  private before: Packages = {};
  private following?: Subscription;

  constructor() {
    this.leftValues.gatherAlso(settingName, () => this.gather());
  }

  init(): void {
    this.forget();
    const left = this.leftValues.takeBack<Packages>(settingName) ?? {};
    this.putBack(Object.values(left), left);
    this.following = merge(
      this.store.select(selectEntitiesMap('PurchasePackage')).pipe(
        pairwise(),
        tap(([before]) => (this.before = before)),
      ),
      this.actions.pipe(
        ofActionSuccessful(ApplyWorkerChange),
        tap(({ changes }) => this.putBack(changes['PurchasePackage']?.items ?? [], this.before)),
      ),
    ).subscribe();
  }

  forget(): void {
    this.following?.unsubscribe();
    this.before = {};
  }

  mark(packages: readonly PurchasePackage[], field: HandlingField, state: EnumPackageHandlingState): void {
    const known = this.entityData.getEntitiesMap('PurchasePackage');
    const marked = packages.flatMap(({ NR }) => (known[NR] ? { ...known[NR], [field]: state } : []));
    if (marked.length) this.entityData.upsert('PurchasePackage', marked);
  }

  private gather(): Packages {
    const marked = Object.values(this.entityData.getEntitiesMap('PurchasePackage')).filter((entry) =>
      handlingFields.some((field) => entry[field]),
    );
    return Object.fromEntries(
      marked.map(({ NR, pickUpPackageHandlingState, deliveryPackageHandlingState }) => [
        NR,
        { NR, pickUpPackageHandlingState, deliveryPackageHandlingState },
      ]),
    );
  }

  private putBack(received: readonly EntityRecord[], before: Packages): void {
    const now: Packages = this.entityData.getEntitiesMap('PurchasePackage');
    const marked = received.flatMap(({ NR }) => {
      const [known, entry] = [before[NR as number], now[NR as number]];
      if (!known || !entry) return [];
      const lost = handlingFields.filter((field) => known[field] && !entry[field]);
      return lost.length
        ? { ...entry, ...Object.fromEntries(lost.map((field) => [field, known[field]])) }
        : [];
    });
    if (marked.length) this.entityData.upsert('PurchasePackage', marked);
  }
}
