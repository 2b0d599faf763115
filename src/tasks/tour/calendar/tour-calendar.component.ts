import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  inject,
  input,
  output,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngxs/store';
import { formattingLocaleOf } from '../../../platform/localisation/languages';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { selectEntityList, selectTranslatedEntityList } from '../../../state/entities/entities.selectors';
import type { CallListItem } from '../../../work/day/call-list-item';
import { getDateRange, type SchedulerEvent, toCalendarEvents } from '../../../work/day/scheduler-events';
import { getBreakTypeColor, getBreakTypeLabel } from '../../../work/pauses/break-type';
import type { CalendarView } from './calendar-view';

/** The technician's days side by side, with all that fills them. */
@Component({
  selector: 'oxel-tour-calendar',
  template: `
    <oxel-scheduler-calendar
      data-test-id="oxel-scheduler"
      time-system="24"
      [zoom]="48"
      [view]="view()"
      [locale]="locale()"
      [events]="events()"
      [synchronizedPeriod]="synchronizedPeriod()"
      [translation]="texts()"
      (schedulerEventClick)="tap($any($event).detail)"
    />
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TourCalendarComponent {
  private readonly store = inject(Store);
  private readonly localization = inject(LocalizationService);

  readonly items = input.required<readonly CallListItem[]>();
  readonly view = input.required<CalendarView>();

  /** The id of a call or a pause that was tapped. An absence leads nowhere. */
  readonly itemTap = output<string>();

  private readonly language = toSignal(this.localization.translationChanged, { requireSync: true });
  protected readonly locale = computed(() => formattingLocaleOf(this.language()));
  private readonly tours = this.store.selectSignal(selectEntityList('TourData'));
  private readonly interruptionTypes = this.store.selectSignal(
    selectTranslatedEntityList('InterruptionType'),
  );

  protected readonly synchronizedPeriod = computed(() => getDateRange(this.tours()));
  protected readonly texts = computed(() => {
    this.language();
    return { outOfSyncText: this.localization.translate('scheduler_out_of_synchro_period') };
  });
  protected readonly events = computed(() => {
    this.language();
    return toCalendarEvents(this.items(), {
      getBreakText: (item) => getBreakTypeLabel(this.localization, item),
      getBreakColor: getBreakTypeColor,
      interruptionTypes: this.interruptionTypes(),
      interruptionDefaultLabel: this.localization.translate('global_label_absenceduringtheday'),
    });
  });

  /** The number of an absence's type may be that of a call, too. */
  protected tap({ id, allDay }: SchedulerEvent): void {
    if (!allDay) this.itemTap.emit(id);
  }
}
