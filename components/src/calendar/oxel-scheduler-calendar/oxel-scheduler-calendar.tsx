import { Component, Element, Event, type EventEmitter, Host, Prop, State, Watch, h } from '@stencil/core';
import { getEventColorStyle } from '../../colours/get-event-color-style';
import { addDays, type CalendarView, daysInView, isSameDay, startOfDay, turnedDate } from '../calendar-days';
import { pixelsToTime, px, textScale } from '../calendar-pixels';
import { dayLabel, longDate, monthLabel, timeOfDay } from '../calendar-texts';
import { EventBlock } from '../event-block';
import {
  type SchedulerEvent,
  type SynchronizedPeriod,
  entryUnderLine,
  isOutOfSync,
} from '../scheduler-event';

const timeLineWidth = 56;
/** Midnight stands at both ends of the day. */
const hourRows = 25;
const leastZoom = 25;
const mostAllDayEntries = 2;
const clockInterval = 180_000;

export interface CalendarTexts {
  readonly outOfSyncText: string;
}

const englishTexts: CalendarTexts = { outOfSyncText: 'This day is outside the synchronized period.' };

interface DayEntries {
  readonly date: Date;
  readonly timed: readonly SchedulerEvent[];
  readonly allDay: readonly SchedulerEvent[];
}

/** Some days of a tour side by side, with their entries at their time of day. */
@Component({
  tag: 'oxel-scheduler-calendar',
  styleUrls: ['oxel-scheduler-calendar.css', '../event-block.css'],
  shadow: true,
})
export class OxelSchedulerCalendar {
  @Prop() events: readonly SchedulerEvent[] = [];
  /** Language code of the dates. */
  @Prop() locale = 'en';
  @Prop() view: CalendarView = 'day';
  /** Hours are written from 00:00 to 24:00 whatever it says. */
  @Prop() timeSystem = '24';
  /** Pixels an hour, 25 at least. */
  @Prop() zoom = 32;
  /** Days outside are marked: the device doesn't know their entries. */
  @Prop() synchronizedPeriod?: SynchronizedPeriod;
  @Prop() hideNav = false;
  @Prop() translation?: Partial<CalendarTexts>;
  @Prop() testId?: string;
  /** The date to show days around; today's unless set. Turning the pages moves it. */
  @Prop({ mutable: true }) selectedDate?: Date;
  @Prop() disableTimeNowMarker = false;

  @State() viewDates: readonly Date[] = [];
  @State() currentDateTime = new Date();
  @State() width = 0;

  /** The record of the entry that was tapped. */
  @Event() schedulerEventClick!: EventEmitter<SchedulerEvent>;

  @Element() host!: HTMLElement;

  /** What the days shown stand around: they stay when midnight passes, and so does where the buttons lead. */
  private shownDate!: Date;
  private hours?: HTMLElement;
  private clock?: ReturnType<typeof setInterval>;
  private size?: ResizeObserver;
  /** Where the calendar itself has scrolled to last. */
  private openedAt = 0;
  private hasOpened = false;

  connectedCallback() {
    this.readClock();
    this.clock = setInterval(() => this.readClock(), clockInterval);
    this.size = new ResizeObserver(([{ contentRect }]) => {
      // Behind another page it has none, and comes back as wide as it was.
      this.width = contentRect.width || this.width;
    });
    this.size.observe(this.host);
  }

  disconnectedCallback() {
    clearInterval(this.clock);
    this.size?.disconnect();
  }

  @Watch('view')
  @Watch('selectedDate')
  componentWillLoad() {
    this.readClock();
    this.shownDate = this.selectedDate ?? this.currentDateTime;
    this.viewDates = daysInView(this.view, this.shownDate);
  }

  componentDidRender() {
    if (!this.hasOpened) this.open();
  }

  render() {
    const days = this.viewDates.map((date) => this.entriesOn(date));
    const scale = textScale();
    return (
      <Host
        class={{ sideways: this.view === 'month' }}
        style={{ '--zoom': px(this.pixelsAnHour()), '--days': String(this.viewDates.length) }}
      >
        {!this.hideNav && this.navigation()}
        <div class="hours" tabindex="0" role="group" ref={(hours) => (this.hours = hours)}>
          {this.head(days, scale)}
          <div class="day-columns">
            <div class="time-line">{this.hourLabels()}</div>
            {days.map((day) => this.column(day, scale))}
          </div>
        </div>
      </Host>
    );
  }

  private navigation() {
    const { view, locale } = this;
    const button = (name: string, icon: string, label: string, date: () => Date) => (
      <button
        type="button"
        id={`oxel-scheduler-navigation-button-${name}`}
        aria-label={label}
        onClick={() => (this.selectedDate = date())}
      >
        <oxel-icon name={icon} size="medium" />
      </button>
    );
    const turned = (direction: 1 | -1) => turnedDate(view, this.shownDate, direction);
    const firstDayAfter = (direction: 1 | -1) => longDate(daysInView(view, turned(direction))[0], locale);
    const today = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(0, 'day');
    return (
      <div class="navigation" data-each-tap>
        {button('prev', 'chevron-back', firstDayAfter(-1), () => turned(-1))}
        {button('today', 'today-outline', today, () => startOfDay(new Date()))}
        {button('next', 'chevron-forward', firstDayAfter(1), () => turned(1))}
      </div>
    );
  }

  private head(days: readonly DayEntries[], scale: number) {
    const columnWidth = (this.width - timeLineWidth) / days.length / scale;
    return (
      <div class="head">
        <div class="month">{monthLabel(this.viewDates, this.locale)}</div>
        {days.map(({ date }) => {
          const { title, subtitle, isWide } = dayLabel(date, columnWidth, this.locale);
          const isToday = isSameDay(date, this.currentDateTime);
          return (
            <div
              class={{ day: true, today: isToday, wide: isWide }}
              aria-current={isToday ? 'date' : undefined}
            >
              <span class="title">{title}</span> <span class="subtitle">{subtitle}</span>
            </div>
          );
        })}
        {days.some(({ allDay }) => allDay.length > 0) && [
          <div class="corner" />,
          ...days.map(({ allDay }) => (
            <div class="all-day">
              {allDay.slice(0, mostAllDayEntries).map((entry) => this.allDayBox(entry))}
            </div>
          )),
        ]}
      </div>
    );
  }

  private allDayBox(entry: SchedulerEvent) {
    const { backgroundColor, color } = getEventColorStyle(entry.color) ?? getEventColorStyle('primary')!;
    return (
      <button type="button" onClick={() => this.schedulerEventClick.emit(entry)}>
        <span style={{ backgroundColor, color }}>{entry.text}</span>
      </button>
    );
  }

  private hourLabels() {
    return Array.from({ length: hourRows }, (_, hour) => <div>{timeOfDay(new Date(2000, 0, 1, hour))}</div>);
  }

  private column({ date, timed, allDay }: DayEntries, scale: number) {
    const hasLine = isSameDay(date, this.currentDateTime) && !this.disableTimeNowMarker;
    const underLine = hasLine ? entryUnderLine(timed, this.currentDateTime) : undefined;
    const zoom = this.pixelsAnHour();
    return (
      <div
        class="column"
        key={dateText(date)}
        data-column-date={dateText(date)}
        role="group"
        aria-label={longDate(date, this.locale)}
      >
        {this.cover(date, allDay)}
        {timed.map((entry) => (
          <EventBlock
            entry={entry}
            zoom={zoom}
            textScale={scale}
            isUnderLine={entry === underLine}
            onTap={() => this.schedulerEventClick.emit(entry)}
          />
        ))}
        {hasLine && <div class="now" style={{ top: this.timeNowMarkerPosition() }} />}
      </div>
    );
  }

  /** What the whole day is, behind its entries. */
  private cover(day: Date, [allDayEntry]: readonly SchedulerEvent[]) {
    if (allDayEntry) {
      const { backgroundColor } = getEventColorStyle(allDayEntry.color) ?? getEventColorStyle('primary')!;
      return <div class="cover absent" style={{ backgroundColor }} />;
    }
    if (!isOutOfSync(day, this.synchronizedPeriod)) return undefined;
    return (
      <div class="cover out-of-sync">
        <p>{this.translation?.outOfSyncText ?? englishTexts.outOfSyncText}</p>
      </div>
    );
  }

  private entriesOn(date: Date): DayEntries {
    const midnight = addDays(date, 1);
    const entries = this.events.filter(({ start }) => start >= date && start < midnight);
    return {
      date,
      timed: entries.filter(({ allDay }) => !allDay),
      allDay: entries.filter(({ allDay }) => allDay),
    };
  }

  /** One hour above the first entry, or above the present hour as long as there is none. */
  private open() {
    const { hours } = this;
    if (!hours?.clientHeight || hours.scrollTop !== this.openedAt) return;
    const zoom = this.pixelsAnHour();
    const entries = this.viewDates.flatMap((date) => this.entriesOn(date).timed);
    const tops = entries.map(({ start }) => pixelsToTime(start, zoom));
    this.hasOpened = tops.length > 0;
    const presentHour = this.currentDateTime.getHours() * zoom;
    hours.scrollTop = Math.min(...(this.hasOpened ? tops : [presentHour])) - zoom;
    this.openedAt = hours.scrollTop;
  }

  private readClock() {
    this.currentDateTime = new Date();
  }

  private pixelsAnHour(): number {
    return Math.max(this.zoom, leastZoom);
  }

  private timeNowMarkerPosition(): string {
    return px(pixelsToTime(this.currentDateTime, this.pixelsAnHour()));
  }
}

function dateText(day: Date): string {
  return [day.getFullYear(), day.getMonth() + 1, day.getDate()]
    .map((part) => String(part).padStart(2, '0'))
    .join('-');
}
