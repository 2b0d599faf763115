import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { getEntityLabel } from '../../../core/entities/get-entity-label';
import type { MaterialMaster } from '../../../core/entities/entity-types';

/**
 * A material with its number, its name and, below them, whatever facts are put in. At its sides stand what is put in as
 * `start` and `end`.
 */
@Component({
  selector: 'oxel-material-item',
  template: `
    <ng-content select="[start]" />
    <div class="material">
      <div class="number">{{ material()?.ID }}</div>
      <div class="name">{{ name() }}</div>
      <ng-content />
    </div>
    <ng-content select="[end]" />
    <ng-content select="[below]" />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 0 12px;
      align-items: center;
      width: 100%;
      padding: 12px var(--look-page-side);
      border-bottom: 1px solid var(--look-line);
    }

    .material {
      /* An amount that would leave it less stands below it. */
      flex: 1 1 6.5rem;
      min-width: 0;
      color: var(--color-gray-600);
      font: 400 0.875rem / 1.25rem var(--ion-font-family);
      overflow-wrap: anywhere;
    }

    .number {
      font: 500 0.8125rem / 1rem var(--ion-font-family);
    }

    .name {
      color: var(--ion-text-color);
      font: var(--look-text-row-title);
      hyphens: auto;
    }

    :host ::ng-deep > [below] {
      flex: 1 0 100%;
    }

    :host ::ng-deep > :is(oxel-amount, [end]:has(oxel-amount)) {
      margin-inline-start: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialItemComponent {
  readonly material = input.required<MaterialMaster | undefined>();

  protected readonly name = computed(() => {
    const material = this.material();
    return material ? getEntityLabel(material) : '';
  });
}
