import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
  type TemplateRef,
  viewChild,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslocoPipe } from '@jsverse/transloco';
import { type Observable, of, switchMap } from 'rxjs';
import { noop } from '../../core/utility/functions/functions';
import { groupHeader } from './group-header';
import { keepInSight } from './keep-in-sight';
import { scrollUntilSeen } from './scroll-until-seen';

/** Pixels to fill as long as the list has not been drawn. */
const assumedHeight = 100;

/**
 * A long list that draws only as much as fits into sight, and more whenever its end comes near. The host gives the
 * templates `#itemTemplate` and, for groups, `#headerTemplate`.
 */
@Component({
  selector: 'oxel-infinite-list',
  imports: [IonSpinner, NgTemplateOutlet, TranslocoPipe],
  templateUrl: './infinite-list.component.html',
  styleUrl: './infinite-list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InfiniteListComponent<Item> {
  private readonly injector = inject(Injector);

  /** In the order of the list. */
  readonly items$ = input<Observable<readonly Item[]>>();
  readonly filterValue$ = input<Observable<string>>(of(''));
  readonly filterFn = input<(filter: string, item: Item) => boolean>(() => true);
  /** The group of an item; a header stands where it changes. */
  readonly headerFn = input<(item: Item) => string>();
  /** In pixels: the smaller, the more items are drawn at a time. */
  readonly minimalItemHeight = input(10);
  /** The translation key of what an empty list says. */
  readonly noItemsTranslation = input('');
  readonly loadAllItems = input(false);
  readonly trackByFn = input<(index: number, item: Item) => unknown>((_, item) => item);

  protected readonly itemTemplate = contentChild<TemplateRef<{ $implicit: Item }>>('itemTemplate');
  protected readonly headerTemplate =
    contentChild<TemplateRef<{ $implicit: string; item: Item }>>('headerTemplate');
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly end = viewChild<ElementRef<HTMLElement>>('end');

  private readonly height = signal(0);
  private readonly pageSize = computed(() =>
    Math.ceil((this.height() || assumedHeight) / this.minimalItemHeight()),
  );
  /** Never less than a page, and never less than before. */
  private readonly shownCount = linkedSignal<number, number>({
    source: this.pageSize,
    computation: (pageSize, previous) => Math.max(pageSize, previous?.value ?? 0),
  });

  private readonly items = toSignal(
    toObservable(this.items$).pipe(switchMap((items) => items ?? of(undefined))),
  );
  private readonly filterValue = toSignal(toObservable(this.filterValue$).pipe(switchMap((value) => value)), {
    initialValue: '',
  });
  private readonly filtered = computed(() =>
    this.items()?.filter((item) => this.filterFn()(this.filterValue(), item)),
  );
  private readonly shown = computed(() =>
    this.loadAllItems() ? this.filtered() : this.filtered()?.slice(0, this.shownCount()),
  );

  protected readonly isEmpty = computed(() => this.filtered()?.length === 0);
  protected readonly hasMore = computed(() => (this.shown()?.length ?? 0) < (this.filtered()?.length ?? 0));
  protected readonly rows = computed(() => {
    const items = this.shown() ?? [];
    const labelOf = this.headerFn();
    return items.map((item, index) => ({
      item,
      header: labelOf ? groupHeader(items, index, labelOf) : null,
    }));
  });

  private stopScrolling = noop;

  constructor() {
    const observer = new ResizeObserver(([{ contentRect }]) => this.measure(contentRect.height));
    afterNextRender(() => observer.observe(this.area().nativeElement));
    inject(DestroyRef).onDestroy(() => {
      observer.disconnect();
      this.stopScrolling();
    });
    effect((onCleanup) => onCleanup(this.growAtEnd()));
  }

  /** Draws as much of the list as it takes to have the element in it; fails when the list hasn't got it. */
  async scrollToElementById(
    id: string,
    alignment: ScrollLogicalPosition = 'center',
    rounds = 100,
  ): Promise<void> {
    const element = await this.drawUntil(id, rounds);
    if (!element) {
      throw new Error(`Scrolling to element with ID ${id} in list: Element not found in the DOM.`);
    }
    this.stopScrolling();
    this.stopScrolling = scrollUntilSeen(element, alignment);
  }

  /** Has the element in sight from the start, wherever it stands. */
  async openAt(id: string): Promise<void> {
    const element = await this.drawUntil(id);
    if (element) this.stopScrolling = keepInSight(element, this.area().nativeElement);
  }

  private async drawUntil(id: string, rounds = Infinity): Promise<Element | null> {
    // Of this list: a screen that is kept behind may have the same.
    const find = () => this.area().nativeElement.querySelector(`[id=${JSON.stringify(id)}]`);
    const isWhole = () => this.items() !== undefined && !this.hasMore();
    for (let round = 0; round < rounds && !find() && !isWhole(); round++) {
      this.loadMore();
      await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
    }
    return find();
  }

  /** Where the host has no height of its own, the area is as high as the whole list: no more than the screen counts. */
  private measure(height: number): void {
    this.height.set(Math.min(height, window.innerHeight));
  }

  private loadMore(): void {
    this.shownCount.update((count) => count + this.pageSize());
  }

  /** Observed anew after each page: when that didn't fill the sight, the end has never left it. */
  private growAtEnd(): () => void {
    const end = this.end()?.nativeElement;
    this.shownCount();
    if (!end) return noop;
    const observer = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) this.loadMore();
    });
    observer.observe(end);
    return () => observer.disconnect();
  }
}
