import { inject, Injectable } from '@angular/core';
import { Actions, ofActionSuccessful, Store } from '@ngxs/store';
import { distinctUntilChanged, map, merge, type Subscription } from 'rxjs';
import { betweenActions } from '../../../state/between-actions';
import { ApplyWorkerChange } from '../../../state/entities/entities.actions';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { ArticleService, deliveryOf } from './article.service';

/** The customer pays for what he has got, also when the office or the depot tells later how much that was. */
@Injectable({ providedIn: 'root' })
export class CorrectedDeliveriesService implements WorkCompanion {
  private readonly articles = inject(ArticleService);
  private readonly store = inject(Store);
  private readonly actions = inject(Actions);

  init(): Subscription {
    // Each amount that is tapped changes a package, too, and a delivery may have hundreds.
    const deliveries = this.store.select(selectEntityList('PurchasePackage')).pipe(
      map((packages) => JSON.stringify(packages.map(deliveryOf))),
      distinctUntilChanged(),
    );
    return merge(deliveries, this.actions.pipe(ofActionSuccessful(ApplyWorkerChange)))
      .pipe(betweenActions())
      .subscribe(() => this.articles.followCorrections());
  }
}
