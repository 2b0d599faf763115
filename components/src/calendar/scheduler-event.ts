/** An entry of the calendar. */
export interface SchedulerEvent {
  readonly id: string;
  readonly start: Date;
  /** In minutes. */
  readonly duration: number;
  readonly text?: string;
  /** A hexadecimal text of the server's or the name of a theme colour. */
  readonly color?: string;
  /** A CSS colour. */
  readonly statusColor?: string;
  readonly allDay?: boolean;
  readonly type?: string;
}

/** The days whose entries the device has. */
export interface SynchronizedPeriod {
  readonly startDate?: Date;
  readonly endDate?: Date;
}

/** A day without its data is no free day. Without a period every day counts as loaded. */
export function isOutOfSync(day: Date, period?: SynchronizedPeriod): boolean {
  if (!period || !('startDate' in period && 'endDate' in period)) return false;
  const { startDate, endDate } = period;
  return !startDate || !endDate || day < startDate || day > endDate;
}

/**
 * The entry that the line of the present time crosses and whose words it leaves free. None when another entry lies over
 * it there: its words would shine through.
 */
export function entryUnderLine(entries: readonly SchedulerEvent[], now: Date): SchedulerEvent | undefined {
  const crossed = entries.filter((entry) => entry.start <= now && now < endOf(entry)).pop();
  if (!crossed) return undefined;
  const later = entries.slice(entries.indexOf(crossed) + 1);
  return later.some((entry) => entry.start < endOf(crossed) && crossed.start < endOf(entry))
    ? undefined
    : crossed;
}

const endOf = ({ start, duration }: SchedulerEvent) => new Date(start.getTime() + duration * 60_000);
