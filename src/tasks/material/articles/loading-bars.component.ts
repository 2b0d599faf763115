import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';

/** Stands in for a list that is still being put together: lower bars for groups, higher ones for rows. */
@Component({
  selector: 'oxel-loading-bars',
  imports: [IonSkeletonText],
  template: `
    @for (bar of bars(); track $index) {
      <ion-skeleton-text aria-hidden="true" [animated]="true" [class]="bar" />
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--size-M) var(--look-page-side);
    }

    ion-skeleton-text {
      height: 72px;
      margin: 0 0 var(--size-M);
      border-radius: var(--look-radius-small);
    }

    .group {
      height: 40px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoadingBarsComponent {
  readonly bars = input.required<readonly ('group' | 'row')[]>();
}
