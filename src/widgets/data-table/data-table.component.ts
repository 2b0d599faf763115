/*
 * Measures its own width and shows the records as cards or as a table accordingly. The records are
 * cut into blocks of ten that keep their places in the whole list, and the appearance and the
 * number of columns give the height expected for a block. Taps on records, on their actions and on
 * the action in the header leave by separate outputs.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { InfiniteListComponent } from '../infinite-list/infinite-list.component';
import { NoDataComponent } from '../no-data/no-data.component';
import { getColumnIds } from './cell-values';
import type {
  DataTableAction,
  DataTableActionEvent,
  DataTableAppearance,
  DataTableColumn,
  DataTableItem,
} from './data-table-column';
import { DataTableHeaderComponent } from './data-table-header.component';
import { DataTableRowsComponent } from './data-table-rows.component';
import { blockSize, inBlocks, rowHeight } from './rows-in-blocks';

/** Pixels up to which records are cards and not rows. */
const widestList = 1024;

/** Records under their columns: a table where there is room for one, else a card for each record. */
@Component({
  selector: 'oxel-data-table',
  imports: [
    DataTableHeaderComponent,
    DataTableRowsComponent,
    InfiniteListComponent,
    NgTemplateOutlet,
    NoDataComponent,
    TranslocoPipe,
  ],
  templateUrl: './data-table.component.html',
  styleUrls: ['./table-row.css', './data-table.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DataTableComponent {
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
  /** Asks for records: there is a star beside the title. */
  readonly mandatory = input(false);

  readonly itemClick = output<DataTableItem>();
  readonly actionClick = output<DataTableActionEvent>();
  readonly headerActionClick = output<DataTableAction>();

  /**
   * Cards until the first measurement arrives.
   */
  protected readonly appearance = signal<DataTableAppearance>('list');
  protected readonly columnIds = computed(() => getColumnIds(this.columns(), this.actions().length > 0));
  /**
   * Depends on the records alone, so a change of appearance doesn't cut them anew.
   */
  protected readonly blocks$ = toObservable(computed(() => inBlocks(this.items())));
  /**
   * For a full block: with three columns 10 * (20 + 24 * 3) = 920 pixels as cards, and 10 * 48 =
   * 480 as a table. A last block with fewer records needs less.
   */
  protected readonly blockHeight = computed(() => blockSize * rowHeight(this.appearance(), this.columns()));
  /**
   * Gives back the position it gets, for telling entries apart by place and not by object.
   */
  protected readonly samePlace = (place: number) => place;

  constructor() {
    // The width must be above the limit, so exactly 1024 still gives cards. Setting the value that
    // the signal already holds notifies nobody, so a resize that stays on one side of the limit
    // causes no redraw from here.
    const size = new ResizeObserver(([{ contentRect }]) =>
      this.appearance.set(contentRect.width > widestList ? 'table' : 'list'),
    );
    size.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    // Ends the reports together with the component; `inject` works here because the constructor
    // runs in an injection context.
    inject(DestroyRef).onDestroy(() => size.disconnect());
  }
}
