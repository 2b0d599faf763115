import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { PopoverController } from '../../platform/overlays/popover-controller';
import { TranslocoPipe } from '@jsverse/transloco';
import { InfiniteListComponent } from '../infinite-list/infinite-list.component';
import { NoDataComponent } from '../no-data/no-data.component';
import { getColumnIds, valueByColumn } from './cell-values';
import type {
  DataTableAction,
  DataTableActionEvent,
  DataTableAppearance,
  DataTableColumn,
  DataTableItem,
} from './data-table-column';
import { DataTableHeaderComponent } from './data-table-header.component';
import { DataTablePopoverComponent } from './data-table-popover.component';
import { DataTableValueComponent } from './data-table-value.component';

/** Pixels up to which records are cards and not rows. */
const widestList = 1024;

/** Pixels of a card: around its lines, and for each of them. */
const cardPadding = 20;
const cardLine = 24;

interface Row {
  readonly item: DataTableItem;
  readonly index: number;
}

/** Records under their columns: a table where there is room for one, else a card for each record. */
@Component({
  selector: 'oxel-data-table',
  imports: [
    DataTableHeaderComponent,
    DataTableValueComponent,
    InfiniteListComponent,
    NgTemplateOutlet,
    NoDataComponent,
    TranslocoPipe,
  ],
  templateUrl: './data-table.component.html',
  styleUrl: './data-table.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DataTableComponent {
  private readonly popovers = inject(PopoverController);

  readonly columns = input<readonly DataTableColumn[]>([]);
  readonly items = input<readonly DataTableItem[]>([]);
  /** Translation keys. */
  readonly title = input<string>();
  readonly noItemsLabel = input<string>();
  readonly itemsClickable = input(false);
  /** What can be done to each record. */
  readonly actions = input<readonly DataTableAction[]>([]);
  readonly headerAction = input<DataTableAction>();
  readonly error = input<boolean>();

  readonly itemClick = output<DataTableItem>();
  readonly actionClick = output<DataTableActionEvent>();
  readonly headerActionClick = output<DataTableAction>();

  protected readonly appearance = signal<DataTableAppearance>('list');
  protected readonly cardHeight = computed(() => cardPadding + cardLine * this.columns().length);
  protected readonly columnIds = computed(() => getColumnIds(this.columns(), this.actions().length > 0));
  protected readonly actionIcon = computed(() => {
    const [action, ...others] = this.actions();
    return others.length ? 'ellipsis-vertical' : action?.icon;
  });
  protected readonly actionNames = computed(() =>
    this.actions()
      .map(({ label }) => label)
      .join(', '),
  );
  protected readonly rows$ = toObservable(
    computed(() => this.items().map((item, index) => ({ item, index }))),
  );
  protected readonly sameItem = (_: number, { item }: Row) => item;
  protected readonly valueByColumn = valueByColumn;

  constructor() {
    const size = new ResizeObserver(([{ contentRect }]) =>
      this.appearance.set(contentRect.width > widestList ? 'table' : 'list'),
    );
    size.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    inject(DestroyRef).onDestroy(() => size.disconnect());
  }

  protected tapItem(item: DataTableItem): void {
    if (this.itemsClickable()) this.itemClick.emit(item);
  }

  protected async act({ item, index }: Row, event: Event): Promise<void> {
    const [only, ...others] = this.actions();
    const action = others.length ? await this.chooseAction(event) : only;
    if (action) this.actionClick.emit({ item, action, index });
  }

  /** Nothing when the user taps beside the menu. */
  private async chooseAction(event: Event): Promise<DataTableAction | undefined> {
    const popover = await this.popovers.create({
      component: DataTablePopoverComponent,
      componentProps: { actionItems: this.actions() },
      event,
      mode: 'md',
      translucent: true,
    });
    await popover.present();
    return (await popover.onDidDismiss<DataTableAction>()).data;
  }
}
