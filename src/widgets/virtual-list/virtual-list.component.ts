import { CdkFixedSizeVirtualScroll, CdkVirtualForOf, CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  ElementRef,
  input,
  output,
  signal,
  type TemplateRef,
  viewChild,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { IonItem } from '@ionic/angular/ion-item';
import { TranslocoPipe } from '@jsverse/transloco';
import { type Observable, of, switchMap } from 'rxjs';
import { DeletableRowComponent } from '../deletable-row/deletable-row.component';
import { NoDataComponent } from '../no-data/no-data.component';

const defaultHeight = 40;
/** What can be tapped is never lower. */
const leastTappableHeight = 44;

/** A header has a row of its own, as high as all others: where each row stands can be reckoned. */
type Row<Item> = { readonly header: string } | { readonly item: Item; readonly index: number };

/**
 * A list of which only what is near the visible part exists. The host gives the template `#itemTemplate`, the rule of
 * its search and that of its groups.
 */
@Component({
  selector: 'oxel-virtual-list',
  imports: [
    CdkFixedSizeVirtualScroll,
    CdkVirtualForOf,
    CdkVirtualScrollViewport,
    DeletableRowComponent,
    IonItem,
    NgTemplateOutlet,
    NoDataComponent,
    TranslocoPipe,
  ],
  templateUrl: './virtual-list.component.html',
  styleUrl: './virtual-list.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VirtualListComponent<Item> {
  /** In the order of the list. */
  readonly items$ = input<Observable<readonly Item[]>>(of([]));
  /** Of every row, in pixels as a CSS length. Grows with the texts of the phone. */
  readonly itemHeight = input(`${defaultHeight}px`);
  readonly useSearchBar = input(false);
  /** Draws all items: for short lists whose rows may grow. */
  readonly useSimpleList = input(false);
  readonly selectableItems = input(false);
  /** The translation key of what an empty list says. */
  readonly noItemsTranslation = input<string>();
  /** The header to show above an item, if any. */
  readonly headerFn = input<(item: Item, index: number, items: readonly Item[]) => string | null | undefined>(
    () => null,
  );
  readonly filterFn = input<(filter: string, item: Item) => boolean>(() => true);
  readonly useDeleteSlidingFn = input<(item: Item) => boolean>(() => false);
  /** Deletes the item; the list shows what the host gives it then. */
  readonly deleteSlidingFn = input<(item: Item) => unknown>();
  readonly trackByFn = input<(index: number, item: Item) => unknown>((index) => index);

  readonly selectedItemChanged = output<Item>();

  protected readonly itemTemplate = contentChild.required<TemplateRef<{ $implicit: Item }>>('itemTemplate');

  private readonly area = viewChild<unknown, ElementRef<HTMLElement>>('area', { read: ElementRef });
  private readonly viewport = viewChild(CdkVirtualScrollViewport);

  protected readonly filterText = signal('');
  protected readonly selectedItem = signal<Item | undefined>(undefined);
  private readonly items = toSignal(toObservable(this.items$).pipe(switchMap((items) => items)));
  private readonly filtered = computed(() =>
    this.items()?.filter((item) => this.filterFn()(this.filterText(), item)),
  );
  /** Nothing before the first items have come. */
  protected readonly rows = computed(() =>
    this.filtered()?.flatMap((item, index, items): Row<Item>[] => {
      const header = this.headerFn()(item, index, items);
      return header ? [{ header }, { item, index }] : [{ item, index }];
    }),
  );

  protected readonly rowHeight = computed(() => {
    const height = (parseFloat(this.itemHeight()) || defaultHeight) * textScale();
    return this.selectableItems() ? Math.max(height, leastTappableHeight) : height;
  });

  protected readonly identify = (index: number, row: Row<Item>): unknown =>
    'header' in row ? `header ${index}` : this.trackByFn()(row.index, row.item);

  constructor() {
    effect((onCleanup) => {
      const viewport = this.viewport();
      if (!viewport) return;
      // In a dialog that is only about to open it has no height yet: the last rows would never be drawn.
      const observer = new ResizeObserver(() => viewport.checkViewportSize());
      observer.observe(viewport.elementRef.nativeElement);
      onCleanup(() => observer.disconnect());
    });
  }

  protected search(change: Event): void {
    this.filterText.set((change as CustomEvent<{ value?: string }>).detail.value ?? '');
    const area = this.area();
    if (area) area.nativeElement.scrollTop = 0;
  }

  protected select(item: Item): void {
    if (!this.selectableItems() || item === this.selectedItem()) return;
    this.selectedItem.set(item);
    this.selectedItemChanged.emit(item);
  }
}

/** How much larger than usual the phone is set to show texts. */
function textScale(): number {
  const { fontSize } = getComputedStyle(document.documentElement);
  return Math.max(1, parseFloat(fontSize) / 16 || 1);
}
