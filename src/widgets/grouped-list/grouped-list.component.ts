import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
  type ElementRef,
  input,
  signal,
  type TemplateRef,
  viewChild,
} from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { InfiniteListComponent } from '../infinite-list/infinite-list.component';
import { ListSearchComponent } from '../infinite-list/list-search.component';

/** Thousands of rows under the headers of their groups, to be searched. The host gives the `#itemTemplate`. */
@Component({
  selector: 'oxel-grouped-list',
  imports: [InfiniteListComponent, ListSearchComponent, NgTemplateOutlet],
  template: `
    @if (searchFn()) {
      <oxel-list-search (textChange)="search($event)" />
    }
    <div #area class="area">
      <oxel-infinite-list
        [items$]="found$"
        [headerFn]="headerFn()"
        [minimalItemHeight]="itemHeight()"
        [noItemsTranslation]="emptyText()"
        [trackByFn]="trackByFn()"
      >
        <ng-template #headerTemplate let-group>
          <h2>{{ group }}</h2>
        </ng-template>
        <ng-template #itemTemplate let-item>
          <ng-container
            [ngTemplateOutlet]="this.itemTemplate()"
            [ngTemplateOutletContext]="{ $implicit: item }"
          />
        </ng-template>
      </oxel-infinite-list>
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-height: 0;
    }

    oxel-list-search {
      padding-bottom: var(--size-S);
    }

    .area {
      overflow: hidden auto;
      flex: 1 1 0;
      min-height: 0;
      overscroll-behavior: contain;
    }

    h2 {
      position: sticky;
      top: 0;
      /* The kit lifts its boxes to 2. */
      z-index: 3;
      margin: 0;
      padding: var(--size-L) var(--look-page-side) 12px;
      border-bottom: 1px solid var(--look-line);
      background: var(--look-paper);
      color: var(--color-gray-600);
      font: var(--look-text-group-header);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupedListComponent<Item> {
  /** In the order of the list. */
  readonly items = input.required<readonly Item[]>();
  readonly headerFn = input.required<(item: Item) => string>();
  readonly trackByFn = input.required<(index: number, item: Item) => unknown>();
  /** Without it there is nothing to search. */
  readonly searchFn = input<(search: string, item: Item) => boolean>();
  /** In pixels, of the lowest row. */
  readonly itemHeight = input.required<number>();
  /** A translation key. */
  readonly emptyText = input.required<string>();

  protected readonly itemTemplate = contentChild.required<TemplateRef<{ $implicit: Item }>>('itemTemplate');
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');

  private readonly searchText = signal('');
  private readonly found = computed(() => {
    const [isFound, text] = [this.searchFn(), this.searchText()];
    return isFound && text ? this.items().filter((item) => isFound(text, item)) : this.items();
  });
  protected readonly found$ = toObservable(this.found);

  protected search(text: string): void {
    this.searchText.set(text);
    this.area().nativeElement.scrollTop = 0;
  }
}
