/*
 * Lists what the store holds of one object's history, the highest Nr first, with day headings and
 * a search field above. The history service turns the entries into rows of text, and these reach
 * the infinite list as an observable. The search text goes to the list as an observable of its
 * own, so typing filters the rows without writing them again. A change of the text also scrolls
 * the list back to its top.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { Store } from '@ngxs/store';
import { isSetDate } from '../../../core/dates/date-tests';
import { DateFormatter } from '../../../platform/format/date-formatter';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { selectEntityList } from '../../../state/entities/entities.selectors';
import { InfiniteListComponent } from '../../../widgets/infinite-list/infinite-list.component';
import { ListSearchComponent } from '../../../widgets/infinite-list/list-search.component';
import { filterObjectHistory, type ObjectHistoryRow, ObjectHistoryService } from './object-history.service';

/** What happened to an object, by days. */
@Component({
  selector: 'oxel-object-history-list',
  imports: [InfiniteListComponent, ListSearchComponent, TranslocoPipe],
  template: `
    <h2 class="spoken">{{ 'object_history_title' | transloco }}</h2>
    <oxel-list-search [(text)]="filter" (textChange)="list.scrollTop = 0" />
    <div #list class="entries">
      <oxel-infinite-list
        noItemsTranslation="no_data_available"
        [items$]="rows$"
        [filterValue$]="filter$"
        [filterFn]="filterObjectHistory"
        [headerFn]="getHistoryHeader"
        [minimalItemHeight]="60"
        [trackByFn]="trackByNr"
      >
        <ng-template #headerTemplate let-item="item">
          @if (getHistoryHeader(item); as date) {
            <h3>{{ date }}</h3>
          }
        </ng-template>
        <ng-template #itemTemplate let-row>
          <div class="row">
            <time>{{ timeOf(row) }}</time>
            <div class="texts">
              <div class="type">{{ row.Type }}</div>
              <dl>
                @if (row.TaskNr) {
                  <dt>{{ 'object_history_task_label' | transloco }}</dt>
                  <dd>{{ row.TaskNr }}</dd>
                }
                @if (row.Name) {
                  <dt>{{ 'object_history_name_label' | transloco }}</dt>
                  <dd>{{ row.Name }}</dd>
                }
                @if (row.Info) {
                  <dt>{{ 'object_history_info_label' | transloco }}</dt>
                  <dd>{{ row.Info }}</dd>
                }
              </dl>
            </div>
          </div>
        </ng-template>
      </oxel-infinite-list>
    </div>
  `,
  styleUrl: './object-history-list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectHistoryListComponent {
  private readonly history = inject(ObjectHistoryService);
  private readonly dates = inject(DateFormatter);
  /**
   * Kept only so that the rows can depend on it; what it holds is shown nowhere.
   */
  private readonly language = toSignal(inject(LocalizationService).translationChanged);
  private readonly entries = inject(Store).selectSignal(selectEntityList('ObjectHistory'));

  readonly objectNr = input.required<number>();

  protected readonly filter = signal('');
  /**
   * toObservable needs an injection context, which a field initializer has and a later method call
   * has not.
   */
  protected readonly filter$ = toObservable(this.filter);
  /**
   * A template reaches only members of its class, so the imported function is put on it.
   */
  protected readonly filterObjectHistory = filterObjectHistory;
  protected readonly rows$ = toObservable(
    computed(() => {
      // Read for the dependency alone: when this value changes, the rows are formatted again
      // although entries and number are the same. Without the line they would keep their old
      // texts.
      this.language();
      // toRows filters before it sorts. The filter makes a new array, so sorting in place leaves
      // the store's list as it is.
      return this.history.toRows(this.entries(), this.objectNr());
    }),
  );
  protected readonly trackByNr = (_: number, { Nr }: ObjectHistoryRow) => Nr;
  /**
   * An arrow function, as the list gets it as a bare value and calls it without this component as
   * its "this". A date that is not set gives an empty text, for which the template draws no
   * heading.
   */
  protected readonly getHistoryHeader = ({ Date }: ObjectHistoryRow) =>
    isSetDate(Date) ? this.dates.formatDate(Date) : '';

  /**
   * Empty under the same condition as the heading, so a row without a date shows neither day nor
   * time.
   */
  protected timeOf({ Date }: ObjectHistoryRow): string {
    return isSetDate(Date) ? this.dates.formatTime(Date) : '';
  }
}
