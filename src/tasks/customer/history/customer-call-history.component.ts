/*
 * Shows the calls a customer has had, lets them be filtered by call type and finishes the task
 * with the one that is pressed. Customer, configs and filters form a question, and a new question
 * drops the request under way and starts another. The load runs from 'loading' to a list or to
 * 'failed', and the rows are derived from it separately, so new texts need no new request. The
 * header's filter button opens a modal, and the map that it returns replaces the filters and so
 * changes the question.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  inject,
  linkedSignal,
} from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslocoPipe } from '@jsverse/transloco';
import {
  defer,
  filter,
  map,
  type Observable,
  of,
  pairwise,
  repeat,
  startWith,
  switchMap,
  takeWhile,
} from 'rxjs';
import { UserTaskLayoutComponent } from '../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../layout/tasks/layout-task.component';
import { DeviceService } from '../../../platform/device/device.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { DataTableComponent } from '../../../widgets/data-table/data-table.component';
import { HeaderService } from '../../../widgets/header/header.service';
import { CreateCallService } from '../new-call/create-call.service';
import { activeRecord } from '../parts/active-record';
import { callCreateOutput } from '../parts/call-create-output';
import { type CustomerCallHistoryItem, CustomerCallDataService } from './customer-call-data.service';
import type { FilterMap } from './filter-map';
import { type CallHistoryConfigs, getColumns } from './history-columns';
import { HistoryRowsService } from './history-rows.service';

/** What came of asking the server: "failed" when no answer came. */
type Load = readonly CustomerCallHistoryItem[] | 'nothing asked' | 'loading' | 'failed';

/**
 * Holds only numbers and texts, since two questions are compared by their JSON.
 */
interface Question {
  readonly customerNr: number;
  readonly callTypeId?: number;
  readonly limit?: CallHistoryConfigs['limit'];
}

const filterButton = {
  id: 'customer_history_filter_button',
  iconName: 'funnel-outline',
  label: 'customer_call_history_filter_modal_title',
  type: 'action',
} as const;

/** The calls that the customer has had, as the server knows them now. One of them can be opened. */
@Component({
  selector: 'oxel-call-history',
  imports: [DataTableComponent, IonSpinner, TranslocoPipe, UserTaskLayoutComponent],
  templateUrl: './customer-call-history.component.html',
  styleUrl: './customer-call-history.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomerCallHistoryComponent extends LayoutTaskComponent {
  private readonly callData = inject(CustomerCallDataService);
  private readonly historyRows = inject(HistoryRowsService);
  private readonly headers = inject(HeaderService);
  private readonly modals = inject(ModalController);

  private readonly historyConfigs = computed(() => this.configs() as CallHistoryConfigs | null);
  protected readonly columns = computed(() => getColumns(this.historyConfigs()));
  private readonly customer = activeRecord(this.parentGuid, 'Customer');

  /**
   * Starts empty again whenever the activity's GUID changes, so a filter does not carry over to
   * another activity. In between it can be written, by the modal and by the removal of a chip.
   */
  protected readonly filters = linkedSignal<string | undefined, FilterMap>({
    source: () => this.currentActivity()?.guid,
    computation: () => new Map(),
  });
  protected readonly filterChips = computed(() =>
    [...this.filters()].map(([key, { label }]) => ({ key, label })),
  );

  private readonly disconnected = inject(DeviceService).disconnected;
  /**
   * Counts as online until the device service has reported something.
   */
  protected readonly isOffline = toSignal(this.disconnected, { initialValue: false });
  /**
   * Each run builds a new object, so without the comparison by text an equal question would count
   * as new, and the switchMap below would throw the answer away and ask again. Null, for want of a
   * customer or configs, means that nothing is asked.
   */
  private readonly question = computed(
    (): Question | null => {
      const [customerNr, configs] = [this.customer()?.Nr, this.historyConfigs()];
      if (!customerNr || !configs) return null;
      return { customerNr, callTypeId: this.filters().get('callTypeId')?.value, limit: configs.limit };
    },
    { equal: haveSameText },
  );

  /**
   * switchMap leaves the former question as soon as a new one comes, so a late answer cannot
   * overwrite a newer one.
   */
  protected readonly load = toSignal(
    toObservable(this.question).pipe(switchMap((question) => this.loadCalls(question))),
    { initialValue: 'nothing asked' as Load },
  );

  private readonly language = toSignal(inject(LocalizationService).translationChanged);
  /**
   * Empty until the types are loaded. The rows depend on it and are written again when they
   * arrive.
   */
  private readonly taskTypes = toSignal(inject(CreateCallService).loadTaskTypes(), { initialValue: [] });
  /** In the new language after a change, from the same answer. */
  protected readonly rows = computed(() => {
    this.language();
    const load = this.load();
    // The states without calls are all texts, which tells them from a loaded list. They give null,
    // whereas an answer without calls gives rows that are empty.
    return typeof load === 'string' ? null : this.historyRows.localizeTasks(load, this.taskTypes());
  });

  constructor() {
    super();
    // Runs again when the activity's GUID changes, so the button is registered for the new
    // activity too.
    effect(() => this.initializeHeaderButtons());
    // Only the button events of the current activity open the modal: switchMap stops listening to
    // the former GUID. The subscription ends with the component.
    toObservable(computed(() => this.currentActivity()?.guid ?? ''))
      .pipe(
        switchMap((guid) => this.headers.getActionButtonsEvents(guid)),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.openFilterModal());
  }

  protected removeFilterChip(key: string): void {
    // Builds a new map, as a signal compares by reference and would not report a change made
    // inside the old one.
    this.filters.update((filters) => new Map([...filters].filter(([name]) => name !== key)));
  }

  protected handleItemClick(callId: unknown): void {
    // Offline or in a read-only activity a press does nothing, though the list stays readable.
    if (!this.isOffline() && !this.oxelActivity()?.readOnly)
      this.finishTask(callCreateOutput(Number(callId)));
  }

  private initializeHeaderButtons(): void {
    const guid = this.currentActivity()?.guid;
    if (guid) this.headers.registerActionButtons(guid, [filterButton]);
  }

  /** Asks again whenever the network is back, until an answer has come. That one stays, also without network. */
  private loadCalls(question: Question | null): Observable<Load> {
    if (!question) return of('nothing asked');
    const { customerNr, callTypeId, limit } = question;
    // pairwise compares two reports in a row, so only offline followed by online counts. A first
    // report of being online does not.
    const networkIsBack = this.disconnected.pipe(
      pairwise(),
      filter(([wasOffline, isOffline]) => wasOffline && !isOffline),
    );
    // Begun offline, this gives 'loading', 'failed', then after the return of the network
    // 'loading' again and the list. defer sends a new request each round; a bare promise would
    // repeat its old answer. startWith stands before repeat, so each round shows 'loading'. The
    // true lets takeWhile pass the list on before it ends the stream, and with it the repeating.
    return defer(() => this.callData.loadCustomerCallHistoryItems(customerNr, { callTypeId }, limit)).pipe(
      map((answer): Load => answer ?? 'failed'),
      startWith('loading' as const),
      repeat({ delay: () => networkIsBack }),
      takeWhile((load) => typeof load === 'string', true),
    );
  }

  private async openFilterModal(): Promise<void> {
    const { FilterModalComponent: component } = await import('./filter-modal.component');
    const componentProps = { currentFilters: this.filters() };
    const modal = await this.modals.create({ component, componentProps, cssClass: 'sheet' });
    await modal.present();
    const { data } = await modal.onDidDismiss<FilterMap>();
    // Closing without data leaves the filters alone. An empty map is still truthy, so cleared
    // filters are taken over.
    if (data) this.filters.set(data);
  }
}

function haveSameText(a: unknown, b: unknown): boolean {
  // Fields that are undefined drop out, so a missing call type equals one set to undefined. This
  // suits plain data only: a Map becomes {} whatever it holds.
  return JSON.stringify(a) === JSON.stringify(b);
}
