import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { QuantityPipe } from './quantity.pipe';

export interface MaterialFact {
  /** A translation key. */
  readonly label: string;
  readonly value: number | undefined;
  readonly unit?: string;
}

/** Facts in a row, with bars between them: lines break only there, and no bar begins or ends one. */
@Component({
  selector: 'oxel-material-facts',
  imports: [QuantityPipe, TranslocoPipe],
  template: `
    <div class="facts">
      @for (fact of facts(); track fact.label) {
        <span>
          {{ fact.label | transloco }}:
          <strong>{{ fact.value | quantity }}{{ fact.unit ? ' ' + fact.unit : '' }}</strong>
        </span>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
      color: var(--color-gray-600);
      font: 400 0.875rem / 1.25rem var(--ion-font-family);
    }

    /* The bars at the beginnings of the lines lie outside. */
    .facts {
      display: flex;
      flex-wrap: wrap;
      margin-inline-start: -6px;
    }

    span {
      padding-inline: 6px;
      background: linear-gradient(currentcolor, currentcolor) left / 1px 14px no-repeat;
    }

    strong {
      color: var(--ion-text-color);
      font-weight: var(--look-weight-strong);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialFactsComponent {
  readonly facts = input.required<readonly MaterialFact[]>();
}
