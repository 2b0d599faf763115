import { Component, Element, Event, type EventEmitter, Host, Prop, State, Watch, h } from '@stencil/core';
import { getEventColorStyle } from '../../colours/get-event-color-style';
import { type CalendarView, daysInView, isSameDay, startOfDay, turnedDate } from '../calendar-days';
import { pixelsToTime, px } from '../calendar-pixels';
import { dayLabel, longDate, monthLabel, timeOfDay } from '../calendar-texts';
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
const hour = 3_600_000;
const clockInterval = 180_000;

export interface CalendarTexts {
  readonly outOfSyncText: string;
}

const englishTexts: CalendarTexts = { outOfSyncText: 'This day is outside the synchronized period.' };

/** Some days of a tour side by side, with their entries at their time of day. */
@Component({ tag: 'oxel-scheduler-calendar', styleUrl: 'oxel-scheduler-calendar.css', shadow: true })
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

  private hours?: HTMLElement;
  private clock?: ReturnType<typeof setInterval>;
  private size?: ResizeObserver;
  /** Where the calendar itself has scrolled to last. */
  private openedAt = 0;
  private hasOpened = false;

  connectedCallback() {
    this.readClock();
    this.clock = setInterval(() => this.readClock(), clockInterval);
    this.size = new ResizeObserver(([{ contentRect }]) => (this.width = contentRect.width));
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
    this.viewDates = daysInView(this.view, this.shownDate());
  }

  componentDidRender() {
    if (!this.hasOpened) this.open();
  }

  render() {
    return (
      <Host
        class={{ sideways: this.view === 'month' }}
        style={{ '--zoom': px(this.pixelsAnHour()), '--days': String(this.viewDates.length) }}
      >
        {!this.hideNav && this.navigation()}
        <div class="hours" tabindex="0" role="group" ref={(hours) => (this.hours = hours)}>
          {this.head()}
          <div class="day-columns">
            <div class="time-line">{this.hourLabels()}</div>
            {this.viewDates.map((day) => this.column(day))}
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
    const turned = (direction: 1 | -1) => turnedDate(view, this.shownDate(), direction);
    const firstDayAfter = (direction: 1 | -1) => longDate(daysInView(view, turned(direction))[0], locale);
    const today = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(0, 'day');
    return (
      <div class="navigation">
        {button('prev', 'chevron-back', firstDayAfter(-1), () => turned(-1))}
        {button('today', 'today-outline', today, () => startOfDay(new Date()))}
        {button('next', 'chevron-forward', firstDayAfter(1), () => turned(1))}
      </div>
    );
  }

  private head() {
    const columnWidth = (this.width - timeLineWidth) / this.viewDates.length;
    const allDay = this.viewDates.map((day) => this.allDayEntries(day));
    return (
      <div class="head">
        <div class="month">{monthLabel(this.viewDates, this.locale)}</div>
        {this.viewDates.map((day) => {
          const { title, subtitle, isWide } = dayLabel(day, columnWidth, this.locale);
          const isToday = isSameDay(day, this.currentDateTime);
          return (
            <div
              class={{ day: true, today: isToday, wide: isWide }}
              aria-current={isToday ? 'date' : undefined}
            >
              <span class="title">{title}</span> <span class="subtitle">{subtitle}</span>
            </div>
          );
        })}
        {allDay.some((entries) => entries.length > 0) && [
          <div class="corner" />,
          ...allDay.map((entries) => (
            <div class="all-day">
              {entries.slice(0, mostAllDayEntries).map((entry) => this.allDayBox(entry))}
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
    const midnight = startOfDay(this.currentDateTime).getTime();
    return Array.from({ length: hourRows }, (_, index) => (
      <div>{timeOfDay(new Date(midnight + index * hour))}</div>
    ));
  }

  private column(day: Date) {
    const entries = this.events.filter((entry) => !entry.allDay && isSameDay(entry.start, day));
    const isToday = isSameDay(day, this.currentDateTime);
    const hasLine = isToday && !this.disableTimeNowMarker;
    const underLine = hasLine ? entryUnderLine(entries, this.currentDateTime) : undefined;
    return (
      <div class="column" key={dateText(day)} data-column-date={dateText(day)}>
        {this.cover(day)}
        {entries.map((entry) => this.block(entry, entry === underLine))}
        {hasLine && <div class="now" style={{ top: this.timeNowMarkerPosition() }} />}
      </div>
    );
  }

  /** What the whole day is, behind its entries. */
  private cover(day: Date) {
    const [allDayEntry] = this.allDayEntries(day);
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

  private block(entry: SchedulerEvent, isUnderLine: boolean) {
    const { id, start, duration, text, color, statusColor } = entry;
    const tap = () => this.schedulerEventClick.emit(entry);
    return (
      <oxel-scheduler-event
        key={id}
        class={{ 'under-line': isUnderLine }}
        role="button"
        tabindex="0"
        aria-label={`${timeOfDay(start)} ${text ?? ''}`}
        eventId={id}
        start={start}
        duration={duration}
        zoom={this.pixelsAnHour()}
        text={text}
        color={color}
        statusColor={statusColor}
        onClick={tap}
        onKeyDown={(key: KeyboardEvent) => {
          if (key.key !== 'Enter' && key.key !== ' ') return;
          key.preventDefault();
          tap();
        }}
      />
    );
  }

  private allDayEntries(day: Date): SchedulerEvent[] {
    return this.events.filter((entry) => entry.allDay && isSameDay(entry.start, day));
  }

  /** One hour above the first entry, or above the present hour as long as there is none. */
  private open() {
    const { hours } = this;
    if (!hours?.clientHeight || hours.scrollTop !== this.openedAt) return;
    const zoom = this.pixelsAnHour();
    const tops = this.viewDates.flatMap((day) =>
      this.events
        .filter((entry) => !entry.allDay && isSameDay(entry.start, day))
        .map((entry) => pixelsToTime(entry.start, zoom)),
    );
    this.hasOpened = tops.length > 0;
    const presentHour = this.currentDateTime.getHours() * zoom;
    hours.scrollTop = Math.min(...(this.hasOpened ? tops : [presentHour])) - zoom;
    this.openedAt = hours.scrollTop;
  }

  private readClock() {
    this.currentDateTime = new Date();
  }

  private shownDate(): Date {
    return this.selectedDate ?? this.currentDateTime;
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
