/*
 * Lists actions as buttons and closes the popover it stands in with the tapped one. The choice
 * doesn't leave by an output: it goes to the popover controller as the data of the dismissal,
 * where whoever opened the popover awaits it.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA, inject, input } from '@angular/core';
import { PopoverController } from '../../platform/overlays/popover-controller';
import type { DataTableAction } from './data-table-column';

/** What can be done to a record. Closes with the chosen action. */
@Component({
  selector: 'oxel-data-table-popover',
  template: `
    @for (action of actionItems(); track $index) {
      <button type="button" (click)="choose(action)">
        <oxel-icon size="medium" [name]="action.icon" /> {{ action.label }}
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--size-M) 0;
    }

    button {
      display: flex;
      gap: var(--size-L);
      align-items: center;
      width: 100%;
      min-height: var(--look-touch-usual);
      padding: var(--size-M) var(--size-L);
      border: 0;
      background: none;
      color: inherit;
      font: var(--look-text-row-title);
      text-align: start;
    }

    button:active {
      background: var(--look-ground);
    }

    oxel-icon {
      color: var(--color-gray-500);
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DataTablePopoverComponent {
  private readonly popovers = inject(PopoverController);

  /**
   * Filled by name through the `componentProps` of the opener, so a rename here must be made there
   * too.
   */
  readonly actionItems = input<readonly DataTableAction[]>([]);

  protected choose(action: DataTableAction): void {
    // The promise of the dismissal isn't awaited, since nothing here follows it.
    void this.popovers.dismiss(action);
  }
}
