import { inject, Injectable } from '@angular/core';
import { Actions, ofActionSuccessful, Store } from '@ngxs/store';
import { merge, pairwise, type Subscription, tap } from 'rxjs';
import type { EntityRecord } from '../../../core/entities/entity-slice';
import type { PurchasePackage } from '../../../core/entities/entity-types';
import type { EnumPackageHandlingState } from '../../../core/entities/enums/material/enum-package-handling-state';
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

/**
 * The marks of loaded, delivered and missing packages. They stay on this device until a stop is reported: the server
 * knows nothing of them, and a package that it sends again comes without.
 */
@Injectable({ providedIn: 'root' })
export class PackageMarksService implements WorkCompanion {
  private readonly store = inject(Store);
  private readonly actions = inject(Actions);
  private readonly entityData = inject(EntityDataService);
  /** As they were before the last change. */
  private before: Packages = {};
  private following?: Subscription;

  init(): void {
    this.forget();
    this.following = merge(
      this.store.select(selectEntitiesMap('PurchasePackage')).pipe(
        pairwise(),
        tap(([before]) => (this.before = before)),
      ),
      this.actions.pipe(
        ofActionSuccessful(ApplyWorkerChange),
        tap(({ changes }) => this.putBack(changes['PurchasePackage']?.items ?? [])),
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

  private putBack(received: readonly EntityRecord[]): void {
    const { before } = this;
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
