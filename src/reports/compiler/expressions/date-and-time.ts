/** The first date and the first time of day that a text holds: "2024-05-01" and "07:30". */
export interface DateAndTime {
  readonly date?: string;
  readonly time?: string;
}

export function findDateAndTime(text: string): DateAndTime {
  return { date: text.match(/\d{4}-\d{2}-\d{2}/)?.[0], time: text.match(/\d{2}:\d{2}/)?.[0] };
}

/** On the calendar, whatever the clocks of the device do that day. */
export function addDaysToText(date: string, days: number): string {
  const [year, month, day] = date.split('-').map(Number);
  return new Date(Date.UTC(year, month - 1, day + days)).toISOString().slice(0, date.length);
}

/** Past midnight the clock begins anew. */
export function addMinutesToText(time: string, minutes: number): string {
  return addMinutesToDateTime(`1970-01-02T${time}`, minutes).slice(-time.length);
}

export function addMinutesToDateTime(dateTime: string, minutes: number): string {
  const [date, time] = dateTime.split('T');
  const [year, month, day] = date.split('-').map(Number);
  const [hour, minute] = time.split(':').map(Number);
  return new Date(Date.UTC(year, month - 1, day, hour, minute + minutes))
    .toISOString()
    .slice(0, dateTime.length);
}
