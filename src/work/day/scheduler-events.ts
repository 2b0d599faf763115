/*
 * Turns the items of the call list into entries for the scheduler calendar, and finds the span of
 * days that a set of records covers. Each item gets its id and start in the same way, while
 * duration, type, text and colour depend on its kind. Callers may replace the break texts and
 * colours and supply the interruption types; defaults fill in for what they leave out.
 */
import type { InterruptionType } from '../../core/entities/entity-types';
import { getEntityLabel } from '../../core/entities/get-entity-label';
import { bgrToHex } from '../../core/utility/values/colours';
import {
  type BreakItem,
  type CallListItem,
  getCallListItemId,
  type InterruptionItem,
  isContainerItem,
  type TaskItem,
} from './call-list-item';
import { CallListItemColor, getStatusColor } from './status-colors';
import { timeOfItem } from './time-of-item';

/** One entry of the scheduler calendar. */
export interface SchedulerEvent {
  readonly id: string;
  readonly start: Date;
  /** Minutes. */
  readonly duration: number;
  /**
   * The item's kind; for breaks the break type follows after a space, as in "break 2".
   */
  readonly type: string;
  readonly text: string;
  readonly color: string;
  /**
   * Missing altogether for containers.
   */
  readonly statusColor?: string;
  readonly allDay: boolean;
}

/** The days of which the device holds the tours. */
export interface SynchronizedPeriod {
  readonly startDate?: Date;
  readonly endDate?: Date;
}

export interface SchedulerOptions {
  readonly getBreakText: (item: BreakItem) => string;
  readonly getBreakColor: (item: BreakItem) => string;
  readonly interruptionTypes: readonly InterruptionType[];
  readonly interruptionDefaultLabel: string;
}

const defaultOptions: SchedulerOptions = {
  getBreakText: () => 'Break',
  getBreakColor: () => CallListItemColor.Call,
  interruptionTypes: [],
  interruptionDefaultLabel: '',
};

const minutesOfDay = 1440;

export function toCalendarEvents(
  items: readonly CallListItem[],
  options: Partial<SchedulerOptions> = {},
): SchedulerEvent[] {
  // The spread is shallow, and an option passed explicitly as undefined still replaces its
  // default.
  const complete = { ...defaultOptions, ...options };
  return items.map((item) => ({
    id: getCallListItemId(item),
    start: timeOfItem(item),
    ...appearanceOf(item, complete),
    ...(isContainerItem(item) ? {} : { statusColor: getStatusColor(item.status) }),
    allDay: item.Type === 'absence',
  }));
}

/**
 * Takes the earliest and latest date in any order of records, with their time of day kept. Records
 * without a date turn into NaN and are left out.
 */
export function getDateRange(records: readonly { readonly Date?: Date }[]): SynchronizedPeriod {
  const days = records.map((record) => Number(record.Date)).filter((day) => !Number.isNaN(day));
  // Without this, Math.min and Math.max would give infinities and so invalid dates.
  if (days.length === 0) return {};
  return { startDate: new Date(Math.min(...days)), endDate: new Date(Math.max(...days)) };
}

type Appearance = Pick<SchedulerEvent, 'duration' | 'type' | 'text' | 'color'>;

/**
 * Switching on Type narrows the data for each case; calls and containers share the default one.
 */
function appearanceOf(item: CallListItem, options: SchedulerOptions): Appearance {
  switch (item.Type) {
    case 'break':
      return {
        duration: item.data.duration,
        type: `${item.Type} ${item.breakType}`,
        text: options.getBreakText(item),
        color: options.getBreakColor(item),
      };
    case 'interruption':
      return {
        duration: item.data.Duration ?? 0,
        type: item.Type,
        text: labelOfInterruption(item, options),
        color: bgrToHex(item.data.Color) ?? CallListItemColor.Interruption,
      };
    case 'absence':
      // An absence fills the whole day, whatever its time, and brings its own text and colour.
      return {
        duration: minutesOfDay,
        type: item.Type,
        text: item.data.localizedTitle,
        color: item.data.hexColor,
      };
    default:
      return {
        duration: item.data.Duration ?? 0,
        type: item.Type,
        text: item.data.Street ?? '',
        color: colorOfCall(item),
      };
  }
}

/**
 * A type that is not among the options gets the default label, which is empty unless the caller
 * sets one.
 */
function labelOfInterruption({ data }: InterruptionItem, options: SchedulerOptions): string {
  const type = options.interruptionTypes.find(({ Nr }) => Nr === data.InterruptionTypeNr);
  return type ? getEntityLabel(type) : options.interruptionDefaultLabel;
}

/**
 * A container keeps the fixed colour even if it has a task type; a task falls back to it when its
 * type has no usable colour.
 */
function colorOfCall(item: TaskItem): string {
  const own = item.Type === 'container' ? null : bgrToHex(item.TaskType?.ColorSched);
  return own ?? CallListItemColor.Call;
}
