/** How many days a view shows, how far its buttons turn, and whether it begins with the week. */
const views = {
  day: { length: 1, step: 1, fromMonday: false },
  threeDays: { length: 3, step: 3, fromMonday: false },
  workweek: { length: 5, step: 7, fromMonday: true },
  week: { length: 7, step: 7, fromMonday: true },
  month: { length: 31, step: 31, fromMonday: false },
};

export type CalendarView = keyof typeof views;

/** The days that a view shows around a date, each at midnight. */
export function daysInView(view: CalendarView, date: Date): Date[] {
  const { length, fromMonday } = views[view];
  const daysSinceMonday = fromMonday ? (date.getDay() + 6) % 7 : 0;
  const first = addDays(startOfDay(date), -daysSinceMonday);
  return Array.from({ length }, (_, index) => addDays(first, index));
}

/** The date to show after turning forward (1) or back (-1). */
export function turnedDate(view: CalendarView, date: Date, direction: 1 | -1): Date {
  return addDays(date, direction * views[view].step);
}

export function startOfDay(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate());
}

export function isSameDay(one: Date, other: Date): boolean {
  return startOfDay(one).getTime() === startOfDay(other).getTime();
}

/** At the same time of day, whatever the clocks do meanwhile. */
export function addDays(date: Date, days: number): Date {
  const moved = new Date(date);
  moved.setDate(moved.getDate() + days);
  return moved;
}
