/*
 * Draws one block of records and turns taps on them into events. Each row carries its record
 * together with its index in the whole list, so an event names the right place although the
 * component sees only its block. A tap on a record goes through `tapItem`; a call for an action
 * goes through `act`, which emits a sole action at once and otherwise waits for the choice in a
 * popover.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { PopoverController } from '../../platform/overlays/popover-controller';
import { valueByColumn } from './cell-values';
import type {
  DataTableAction,
  DataTableActionEvent,
  DataTableAppearance,
  DataTableColumn,
  DataTableItem,
} from './data-table-column';
import { DataTablePopoverComponent } from './data-table-popover.component';
import { DataTableValueComponent } from './data-table-value.component';
import { type DataTableRow, rowHeight } from './rows-in-blocks';

/** Some records of a table that follow each other, as cards or as rows. */
@Component({
  selector: 'oxel-data-table-rows',
  imports: [DataTableValueComponent, NgTemplateOutlet, TranslocoPipe],
  templateUrl: './data-table-rows.component.html',
  styleUrls: ['./table-row.css', './data-table-rows.component.css'],
  host: { '[style.contain-intrinsic-height]': "'auto ' + height() + 'px'" },
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DataTableRowsComponent {
  private readonly popovers = inject(PopoverController);

  readonly rows = input.required<readonly DataTableRow[]>();
  readonly columns = input.required<readonly DataTableColumn[]>();
  readonly actions = input.required<readonly DataTableAction[]>();
  readonly itemsClickable = input(false);
  readonly appearance = input<DataTableAppearance>('list');

  readonly itemClick = output<DataTableItem>();
  readonly actionClick = output<DataTableActionEvent>();

  /**
   * Bound to the host as the height to assume while its content isn't rendered; `auto` lets the
   * browser prefer the last size it remembers. Three records with two columns give 3 * (20 + 24 *
   * 2) = 204 pixels as cards and 3 * 48 = 144 as table rows.
   */
  protected readonly height = computed(
    () => this.rows().length * rowHeight(this.appearance(), this.columns()),
  );
  /**
   * With one action its own icon shows, with several the dots of a menu, and with none there is no
   * icon.
   */
  protected readonly actionIcon = computed(() => {
    const [action, ...others] = this.actions();
    return others.length ? 'ellipsis-vertical' : action?.icon;
  });
  protected readonly actionNames = computed(() =>
    this.actions()
      .map(({ label }) => label)
      .join(', '),
  );
  protected readonly valueByColumn = valueByColumn;

  protected tapItem(item: DataTableItem): void {
    if (this.itemsClickable()) this.itemClick.emit(item);
  }

  protected async act({ item, index }: DataTableRow, event: Event): Promise<void> {
    const [only, ...others] = this.actions();
    // An empty list of actions leaves `only` undefined, and a menu closed without a choice gives
    // undefined too, so neither emits. `item` and `index` are taken before the wait and stay those
    // of the tapped row even if the rows change meanwhile.
    const action = others.length ? await this.chooseAction(event) : only;
    if (action) this.actionClick.emit({ item, action, index });
  }

  /** Nothing when the user taps beside the menu. */
  private async chooseAction(event: Event): Promise<DataTableAction | undefined> {
    const popover = await this.popovers.create({
      component: DataTablePopoverComponent,
      componentProps: { actionItems: this.actions() },
      event,
      htmlAttributes: { role: 'dialog', 'aria-label': this.actionNames() },
      translucent: true,
    });
    await popover.present();
    return (await popover.onDidDismiss<DataTableAction>()).data;
  }
}
