/*
 * Lists the free calls, searchable and sortable, and finishes its step with the one that is
 * tapped. The tasks of the store pass through sorting and toEntry into entries$, while the search
 * text goes out by itself as filter$, so typing does not build the entries anew. Search and
 * sorting start afresh with each activity guid. A refresh or a change of sorting asks for a sync,
 * whose results come back through the store.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  ElementRef,
  inject,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslocoPipe } from '@jsverse/transloco';
import type { Task } from '../../../core/entities/entity-types';
import { isDefined } from '../../../core/utility/values/type-tests';
import { UserTaskBaseComponent } from '../../../engine/hosting/user-task-base.component';
import { defaultListItemRows } from '../../../layout/defaults/default-list-item-rows';
import { DeviceService } from '../../../platform/device/device.service';
import { DistanceUnitService } from '../../../platform/format/distance-unit.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import { selectCurrentServiceTask } from '../../../state/oxel/activity.selectors';
import { DataService } from '../../../sync/data/data.service';
import type { EntitySelectorContext } from '../../../sync/data/resolve-entity-context';
import { HeaderService } from '../../../widgets/header/header.service';
import { InfiniteListComponent } from '../../../widgets/infinite-list/infinite-list.component';
import { ListSearchComponent } from '../../../widgets/infinite-list/list-search.component';
import { CallPoolDataService } from './call-pool-data.service';
import { InterpolatableListItemComponent, type ItemRow } from './interpolatable-list-item.component';
import { filterTasksOnSearch, type PoolSorting, sortPoolCalls } from './pool-calls';

interface CallPoolConfigs {
  readonly listItem?: readonly ItemRow[];
}

interface PoolEntry {
  /** With its distance as the technician reads it, if it is known. */
  readonly task: Task & { readonly distanceLabel?: string };
  readonly context: EntitySelectorContext;
}

/** The calls that nobody has yet. A tap takes one. */
@Component({
  selector: 'oxel-call-pool',
  imports: [
    InfiniteListComponent,
    InterpolatableListItemComponent,
    IonContent,
    IonLabel,
    IonRefresher,
    IonRefresherContent,
    IonSegment,
    IonSegmentButton,
    IonSpinner,
    ListSearchComponent,
    TranslocoPipe,
  ],
  templateUrl: './call-pool.component.html',
  styleUrl: './call-pool.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallPoolComponent extends UserTaskBaseComponent<CallPoolConfigs> {
  private readonly callPoolData = inject(CallPoolDataService);
  private readonly dataService = inject(DataService);
  private readonly distances = inject(DistanceUnitService);

  /**
   * Read as the element and not as the component, since standInsidePage works on its attributes.
   */
  private readonly content = viewChild<IonContent, ElementRef<HTMLIonContentElement>>(IonContent, {
    read: ElementRef,
  });

  /** An empty pool may be one that could not be asked for. */
  protected readonly isOffline = toSignal(inject(DeviceService).disconnected);

  private readonly opening = computed(() => this.currentActivity()?.guid);
  /** Anew each time the pool is opened: the screen may be kept. */
  protected readonly filter = linkedSignal({ source: this.opening, computation: () => '' });
  /**
   * Goes back to priority when the activity guid changes; until then the choice of the technician
   * stays.
   */
  protected readonly sorting = linkedSignal({
    source: this.opening,
    computation: (): PoolSorting => 'priority',
  });

  /**
   * An empty list of rows counts as none, so both undefined and [] give the default rows.
   */
  protected readonly rows = computed(() => {
    const rows = this.configs()?.listItem;
    return rows?.length ? rows : defaultListItemRows;
  });

  private readonly tasks = toSignal(this.callPoolData.selectCallPoolTasks(), { initialValue: [] });
  private readonly unit = toSignal(inject(AppSettingsService).selectDistanceUnit);
  private readonly language = toSignal(inject(LocalizationService).translationChanged);
  protected readonly entries$ = toObservable(
    computed(() => {
      // Unit and language are read only to be tracked. The distance label is finished text, so a
      // change of either has to build the entries again.
      this.unit();
      this.language();
      return sortPoolCalls(this.tasks(), this.sorting()).map((task) => this.toEntry(task));
    }),
  );

  protected readonly filter$ = toObservable(this.filter);
  protected readonly filterEntries = (filter: string, { task }: PoolEntry) =>
    filterTasksOnSearch(filter, task);
  /**
   * Keyed by the number of the call, because toEntry makes new objects at each computation and
   * their identity does not last.
   */
  protected readonly trackByFn = (_: number, { task }: PoolEntry) => task.Nr;

  private readonly operation = this.store.selectSignal(selectCurrentServiceTask);
  /**
   * Is not cleared after use. awaitedNr shows it only while the current service task belongs to
   * the same parent process as this screen, and gives null again as soon as that task is over.
   */
  private readonly takenNr = signal<number | null>(null);
  /** The call about which the server is being asked. */
  protected readonly awaitedNr = computed(() =>
    this.operation()?.parentGuid === this.parentGuid() ? this.takenNr() : null,
  );

  constructor() {
    super();
    // Runs again if the content element appears later or is replaced.
    effect(() => void standInsidePage(this.content()?.nativeElement));
    const headers = inject(HeaderService);
    // Follows the activity, so a screen that is kept registers the title for each activity it is
    // given, once both guid and name are there.
    effect(() => {
      const { guid, name } = this.oxelActivity() ?? {};
      if (guid && name) headers.registerHeaderTitle(guid, name);
    });
  }

  protected onSelectTask({ task }: PoolEntry): void {
    // One is on its way already.
    if (this.oxelActivity()?.readOnly) return;
    // Set before the step is finished, so the number is already known when the service task that
    // follows starts to run.
    this.takenNr.set(task.Nr);
    // The call becomes active before the step is finished, so that what comes next in the process
    // finds it.
    this.callPoolData.setTaskActive(task, this.parentGuid());
    // Hands over a shallow copy of the task, with the distanceLabel in it if toEntry has added
    // one.
    this.finishTask({ ...task });
  }

  /** The new calls come by themselves when the server has answered. */
  protected doRefresh(refresher: Pick<HTMLIonRefresherElement, 'complete'>): void {
    // Completed at once and not after the sync, so the pull gesture never hangs on a slow or
    // absent server.
    void refresher.complete();
    void this.dataService.sync();
  }

  protected handleSortingChange(sorting: unknown): void {
    // An event that only reports the sorting already in use ends here and causes no sync.
    if (sorting === this.sorting()) return;
    // The value comes in untyped: "distance" is taken as it is, and anything else becomes
    // "priority".
    this.sorting.set(sorting === 'distance' ? 'distance' : 'priority');
    void this.dataService.sync();
  }

  /**
   * Leaves the record of the store untouched: the label goes into a copy, and a call without a
   * distance is passed on as it is. The context names the call by number, so that the texts of its
   * rows are filled from this record.
   */
  private toEntry(task: Task): PoolEntry {
    const meters = task.DistanceToLastKnownEngineerPos;
    return {
      task: isDefined(meters) ? { ...task, distanceLabel: this.distances.formatDistance(meters) } : task,
      context: {
        selectedEntityName: 'Task',
        selectedEntityId: task.Nr,
        parentGuid: this.parentGuid(),
      },
    };
  }
}

/** The kit calls every scrolling content the main part of the page; to a screen reader there is only one. */
async function standInsidePage(content?: HTMLIonContentElement): Promise<void> {
  // Waits until the content has loaded, because its first rendering sets the role and would undo
  // an earlier removal. Without an element both steps do nothing.
  await content?.getScrollElement();
  content?.removeAttribute('role');
}
