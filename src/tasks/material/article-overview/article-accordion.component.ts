import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  type ElementRef,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { TranslocoPipe } from '@jsverse/transloco';
import { WhenNearComponent } from '../../../widgets/when-near/when-near.component';
import type { AmountChange } from '../list/amount-change';
import { ArticleItemComponent } from './article-item.component';
import type { ArticleData, ArticleGroup } from './arrange-articles';

interface GroupMenuChoice {
  readonly option: { readonly id: string };
  /** The title of the group whose menu it was. */
  readonly parentId: unknown;
}

/** The articles in groups that open and close, with a search, and with what can be done to a row or a whole group. */
@Component({
  selector: 'oxel-article-accordion',
  imports: [
    ArticleItemComponent,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    TranslocoPipe,
    WhenNearComponent,
  ],
  templateUrl: './article-accordion.component.html',
  styleUrl: './article-accordion.component.css',
  host: { '(document:kvxContextMenuSelection)': 'handleContextMenuSelection($event)' },
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArticleAccordionComponent {
  readonly data = input.required<readonly ArticleData[]>();
  readonly groups = input.required<readonly ArticleGroup[]>();
  /** All groups are open at first. */
  readonly expanded = input(false);
  readonly readonly = input(false);

  readonly amountReset = output<number>();
  readonly amountResetGroup = output<readonly number[]>();
  readonly amountMax = output<number>();
  readonly amountMaxGroup = output<readonly number[]>();
  readonly amountChange = output<AmountChange>();

  private readonly accordion =
    viewChild.required<ElementRef<HTMLElement & { expanded: boolean }>>('accordion');

  private readonly filterValue = signal('');
  /** Null while nothing is searched, and when an article without a name can't be told from what is looked for. */
  private readonly found = computed(() => findArticles(this.data(), this.filterValue()));
  protected readonly itemKeys = computed(() => this.groups().map(({ title }) => title));
  protected readonly shownGroups = computed(() => {
    const articles = this.found() ?? this.data();
    return this.groups().map(({ title, articleIds }) => {
      const ids = new Set(articleIds);
      return {
        title,
        count: articleIds.length,
        articles: articles.filter(({ PurchasePackage }) => ids.has(PurchasePackage.NR)),
      };
    });
  });

  constructor() {
    effect(() => this.expandAll(this.expanded()));
  }

  protected handleChange(change: Event): void {
    this.filterValue.set((change as CustomEvent<{ value?: string }>).detail.value ?? '');
    if (this.filterValue()) this.expandAll(this.found() ? true : this.expanded());
  }

  /** Only a change opens or closes all groups, and the technician may have moved some since the last one. */
  private expandAll(expanded: boolean): void {
    const accordion = this.accordion().nativeElement;
    accordion.expanded = !expanded;
    accordion.expanded = expanded;
  }

  /** A row that was slid all the way. */
  protected slideHandler(side: 'start' | 'end', nr: number, sliding: IonItemSliding): void {
    void sliding.close();
    if (side === 'end') this.amountReset.emit(nr);
    else this.amountMax.emit(nr);
  }

  /** Menus are heard by every accordion on the page; those of earlier steps are locked. */
  protected handleContextMenuSelection(choice: Event): void {
    const { option, parentId } = (choice as CustomEvent<GroupMenuChoice>).detail;
    const group = this.groups().find(({ title }) => title === String(parentId));
    if (!group || this.readonly()) return;
    const locked = new Set(
      this.data().flatMap(({ readOnly, PurchasePackage }) => (readOnly ? PurchasePackage.NR : [])),
    );
    const numbers = group.articleIds.filter((nr) => !locked.has(nr));
    if (!numbers.length) return;
    if (option.id === 'resetGroupOption') this.amountResetGroup.emit(numbers);
    if (option.id === 'maxGroupOption') this.amountMaxGroup.emit(numbers);
  }
}

function findArticles(data: readonly ArticleData[], search: string): readonly ArticleData[] | null {
  if (!search || data.some(({ PurchaseArticle }) => !PurchaseArticle?.Name)) return null;
  const wanted = search.toUpperCase();
  return data.filter(({ PurchaseArticle }) => PurchaseArticle?.Name?.toUpperCase().includes(wanted));
}
