import { AsyncPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { first, switchMap } from 'rxjs';
import { formatWithLocale } from '../../../core/dates/date-texts';
import type { TourData } from '../../../core/entities/entity-types';
import { latestOf } from '../../../engine/hosting/latest-of';
import {
  type CallListItem,
  getCallListItemId,
  isBreakItem,
  isContainerItem,
  isPauseItem,
  type TaskItem,
} from '../../../work/day/call-list-item';
import { UserTaskBaseComponent } from '../../../engine/hosting/user-task-base.component';
import { DynamicConditionService } from '../../../expressions/services/dynamic-condition.service';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { isCondition } from '../../../layout/model/is-condition';
import { readLayoutTemplate } from '../../../layout/model/read-layout-template';
import { ToastNotificationService } from '../../../platform/dialogs/toast-notification.service';
import { SetActive } from '../../../state/entities/entities.actions';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { offerButtons } from '../../../widgets/header/offer-buttons';
import { InfiniteListComponent } from '../../../widgets/infinite-list/infinite-list.component';
import { dayOfItem } from '../../../work/day/day-of-item';
import { callsOf, findCallListItemById, isDone } from '../../../work/day/find-call-list-items';
import { TaskListService } from '../../../work/task-list/task-list.service';
import { type CalendarView, viewEntries, viewMenu } from '../calendar/calendar-view';
import { TourCalendarComponent } from '../calendar/tour-calendar.component';
import { type CallListConfig, readCallListConfig } from './call-list-config';
import { generateCallListOutput } from './call-list-output';
import { PauseTapsService } from './pause-taps.service';
import { CallListAbsenceItemComponent } from './rows/absence-item.component';
import { CallListBreakItemComponent } from './rows/break-item.component';
import { CallListContainerItemComponent } from './rows/container-item.component';
import { CallListInterruptionItemComponent } from './rows/interruption-item.component';
import type { RelationDot } from './rows/relation-dots';
import { CallListTaskItemComponent } from './rows/task-item.component';
import { TourBreakMenuComponent } from './tour-break-menu.component';

const views = [
  { label: 'call_list_view_agenda', value: 'agenda', icon: 'reorder-three-outline' },
  ...viewEntries('day', 'workweek', 'week'),
];

/** The technician's day from the first stop to the last. A tap on a call opens it. */
@Component({
  selector: 'oxel-call-list',
  imports: [
    AsyncPipe,
    CallListAbsenceItemComponent,
    CallListBreakItemComponent,
    CallListContainerItemComponent,
    CallListInterruptionItemComponent,
    CallListTaskItemComponent,
    InfiniteListComponent,
    TourBreakMenuComponent,
    TourCalendarComponent,
    TranslocoPipe,
  ],
  templateUrl: './call-list.component.html',
  styleUrl: './call-list.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallListComponent extends UserTaskBaseComponent<CallListConfig> {
  private readonly taskList = inject(TaskListService);
  private readonly entityData = inject(EntityDataService);
  private readonly pauses = inject(PauseTapsService);
  private readonly conditions = inject(DynamicConditionService);
  private readonly texts = inject(InterpolationService);
  private readonly toasts = inject(ToastNotificationService);

  private readonly infiniteList = viewChild(InfiniteListComponent);

  protected readonly config = computed(() => readCallListConfig(this.configs()));
  protected readonly items = toObservable(
    computed(() => this.taskList.selectTaskList(this.parentGuid(), this.config())),
  ).pipe(switchMap((items) => items));

  private readonly chosenView = signal<'agenda' | CalendarView>('agenda');
  /** A list of a single day has no calendar. */
  protected readonly viewType = computed(() =>
    this.config().showFutureTourCalls ? this.chosenView() : 'agenda',
  );

  protected readonly taskLayout = computed(() => this.layoutOf('task'));
  protected readonly containerLayout = computed(() => this.layoutOf('container'));

  protected readonly finalizeLabel = latestOf(() =>
    this.texts.selectCustomTextValue(this.config().finalizeButtonLabel, { parentGuid: this.parentGuid() }),
  );
  protected readonly isFinalizeDisabled = latestOf(() => {
    const { finalizeButtonDisableCondition: condition } = this.config();
    return this.conditions.evaluate(isCondition(condition) ? condition : null, {
      parentGuid: this.parentGuid(),
    });
  });

  /** Higher than any screen: cards hold much, and scrolling must never wait for a whole page of them. */
  protected readonly oneAtATime = 2000;

  /** What stays the same entry when the list is built anew. */
  protected readonly taskIdent = (_: number, item: CallListItem) =>
    `${item.Type} ${item.tourIndex} ${getCallListItemId(item)}`;

  protected readonly getCallListItemDate = (item: CallListItem) => {
    const day = dayOfItem(item, this.tourOf(item));
    return day ? formatWithLocale(day, 'PPP') : '';
  };

  constructor() {
    super();
    offerButtons(
      this.currentActivity,
      () => (this.config().showFutureTourCalls ? [viewMenu('calendar-outline', views)] : []),
      ({ id }) => this.chosenView.set(id as CalendarView),
    );
    this.followTheDay();
  }

  /**
   * A long day opens where the technician is in it, not where it began, and goes on there behind each call. It never moves
   * while he is looking.
   */
  private followTheDay(): void {
    const isAtWork = computed(() => !this.oxelActivity()?.readOnly);
    let shown: { list?: unknown; row?: string } = {};
    const open = (list: InfiniteListComponent<CallListItem>, items: readonly CallListItem[]) => {
      const calls = callsOf(items);
      const next = calls.find((call) => !isDone(call));
      const row = next && this.rowOf(next);
      const isShown = list === shown.list && row === shown.row;
      shown = { list, row };
      if (row && !isShown && calls.some(isDone)) void list.openAt(row);
    };
    effect((onCleanup) => {
      const list = this.infiniteList();
      if (!list || !isAtWork()) return;
      const items = this.items.pipe(first(({ length }) => length > 0, []));
      const opening = untracked(() => items.subscribe((items) => open(list, items)));
      onCleanup(() => opening.unsubscribe());
    });
  }

  /** The id of its element. Relations lead to calls alone. */
  protected rowOf(item: TaskItem): string {
    return `${isContainerItem(item) ? 'container ' : ''}${item.data.Nr}`;
  }

  /** The day may have changed since it was drawn. */
  protected handleSchedulerItemClick(id: string): void {
    const items = this.taskList.getTaskList(this.parentGuid(), this.config());
    const item = findCallListItemById(items, id);
    if (item) this.handleCallListItemClick(item);
  }

  protected handleCallListItemClick(item: CallListItem): void {
    if (isPauseItem(item)) void this.pauses.tap(item, this.parentGuid(), this.config());
    else if (item.Type !== 'absence') this.selectCall(item);
  }

  private selectCall(item: TaskItem): void {
    // Another call is opening.
    if (this.oxelActivity()?.readOnly) return;
    this.store.dispatch(new SetActive('Task', item.data.Nr, this.parentGuid()));
    this.finishTask(generateCallListOutput(item));
  }

  protected async scrollToRelatedCall({ relatedCallNr }: RelationDot): Promise<void> {
    try {
      await this.infiniteList()?.scrollToElementById(String(relatedCallNr));
    } catch {
      await this.toasts.showToast('infinite_list_scroll_to_element_error_message', { color: 'warning' });
    }
  }

  protected finalize(): void {
    const { finalizeButtonOutputId = 'finalizeButtonOutputId', finalizeButtonQuery: query } = this.config();
    this.handleFooterButtonClick({ outputId: finalizeButtonOutputId, config: { query } });
  }

  /** What was entered here has the tour of the list. */
  private tourOf(item: CallListItem): TourData | null {
    const tourNr = isPauseItem(item) && (isBreakItem(item) ? item.data.tourNr : item.data.TourId);
    const tour = tourNr ? this.entityData.getById('TourData', tourNr) : null;
    return tour ?? this.entityData.getActive({ parentGuid: this.parentGuid() }, 'TourData');
  }

  private layoutOf(role: string) {
    return readLayoutTemplate(this.oxelActivity()?.layoutTemplates?.[role]);
  }
}
