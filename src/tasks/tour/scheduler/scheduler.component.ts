/*
 * Shows the task list as a calendar and opens the details of an entry that is tapped. The header
 * menu sets viewType, which both the calendar and the title read. The entries come as a stream
 * that follows parentGuid, while a tap looks its entry up in the list as it is at that moment.
 */
import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { switchMap } from 'rxjs';
import { UserTaskBaseComponent } from '../../../engine/hosting/user-task-base.component';
import { offerButtons } from '../../../widgets/header/offer-buttons';
import { titleScreen } from '../../../widgets/header/title-screen';
import { findCallListItemById } from '../../../work/day/find-call-list-items';
import type { TaskListConfig } from '../../../work/task-list/task-list-config';
import { TaskListService } from '../../../work/task-list/task-list.service';
import { type CalendarView, viewEntries, viewMenu } from '../calendar/calendar-view';
import { TourCalendarComponent } from '../calendar/tour-calendar.component';
import { ItemDetailsService } from './item-details.service';

/**
 * Used for the stream and for the lookup on a tap alike. With different settings an entry could be
 * drawn whose id the lookup doesn't find.
 */
const allTours: TaskListConfig = { showFutureTourCalls: true };
const views = viewEntries('day', 'threeDays', 'workweek', 'week');

/** The technician's calendar: to be looked at, not to be worked with. */
@Component({
  selector: 'oxel-scheduler',
  imports: [AsyncPipe, TourCalendarComponent],
  template: `
    <oxel-tour-calendar [items]="(items | async) ?? []" [view]="viewType()" (itemTap)="showDetails($event)" />
  `,
  styles: `
    :host,
    oxel-tour-calendar {
      display: block;
      height: 100%;
    }

    oxel-tour-calendar {
      --room-below: max(var(--ion-safe-area-bottom, 0px), var(--oxel-floating-reserve, 0px));
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SchedulerComponent extends UserTaskBaseComponent {
  private readonly taskList = inject(TaskListService);
  private readonly details = inject(ItemDetailsService);

  /**
   * The first value has to be one of the views above, as the title looks its label up there.
   */
  protected readonly viewType = signal<CalendarView>('week');
  /**
   * switchMap lets go of the former list when parentGuid changes. Until the first list arrives the
   * async pipe gives null, which the template turns into an empty calendar.
   */
  protected readonly items = toObservable(this.parentGuid).pipe(
    switchMap((parentGuid) => this.taskList.selectTaskList(parentGuid, allTours)),
  );

  constructor() {
    super();
    // The cast of the id to CalendarView rests on the menu being built from views.
    offerButtons(
      this.currentActivity,
      () => [viewMenu('ellipsis-vertical-outline', views)],
      ({ id }) => this.viewType.set(id as CalendarView),
    );
    titleScreen(this.currentActivity, (translate) => {
      // Found as long as viewType holds an entry of views; a value from elsewhere would make
      // shown!.label throw.
      const shown = views.find(({ value }) => value === this.viewType());
      return ['scheduler_default_header_title', shown!.label].map(translate).join(' | ');
    });
  }

  /** The day may have changed since it was drawn. */
  protected showDetails(id: string): void {
    // The calendar hands over only an id. If the entry has gone from the list by now, the tap does
    // nothing.
    const item = findCallListItemById(this.taskList.getTaskList(this.parentGuid(), allTours), id);
    if (item) void this.details.show(item);
  }
}
