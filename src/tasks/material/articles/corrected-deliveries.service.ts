import { inject, Injectable } from '@angular/core';
import { Actions, ofActionSuccessful } from '@ngxs/store';
import type { Subscription } from 'rxjs';
import { betweenActions } from '../../../state/between-actions';
import { ApplyWorkerChange } from '../../../state/entities/entities.actions';
import type { WorkCompanion } from '../../../sync/authentication/work-companion';
import { ArticleService } from './article.service';

/** The customer pays for what he has got, also when the office learns later how much that was. */
@Injectable({ providedIn: 'root' })
export class CorrectedDeliveriesService implements WorkCompanion {
  private readonly articles = inject(ArticleService);
  private readonly actions = inject(Actions);

  init(): Subscription {
    this.articles.followCorrections();
    return this.actions
      .pipe(ofActionSuccessful(ApplyWorkerChange), betweenActions())
      .subscribe(() => this.articles.followCorrections());
  }
}
