import { addDays, max, set, startOfDay } from 'date-fns';
import { daysBetween, minutesBetween } from '../../../core/dates/differences';
import type { NewCallData } from './create-call.service';

/** What the technician fills in. */
export type NewCallForm = Pick<
  NewCallData,
  'dateFrom' | 'dateTo' | 'timeFrom' | 'timeTo' | 'duration' | 'fixToCurrentFieldManager' | 'taskTypeId'
> & { readonly comment: string };

export function emptyNewCallForm(now: Date): NewCallForm {
  const today = startOfDay(now);
  return {
    dateFrom: today,
    dateTo: addDays(today, 1),
    timeFrom: set(today, { hours: 8 }),
    timeTo: set(today, { hours: 18 }),
    duration: 60,
    fixToCurrentFieldManager: false,
    comment: '',
  };
}

/** A form may lie open overnight: what was meant for the day before is for today. */
export function fromTodayOn(form: NewCallForm, now: Date): NewCallForm {
  const today = startOfDay(now);
  return { ...form, dateFrom: max([form.dateFrom, today]), dateTo: max([form.dateTo, today]) };
}

/** The pair of fields that contradict each other, if any. Times are compared only within one day. */
export function findContradiction({
  dateFrom,
  dateTo,
  timeFrom,
  timeTo,
}: NewCallForm): 'dates' | 'times' | null {
  const days = daysBetween(startOfDay(dateFrom), startOfDay(dateTo));
  if (days < 0) return 'dates';
  const isTimeWrong = days === 0 && minutesBetween(onDay(timeFrom), onDay(timeTo)) < 0;
  return isTimeWrong ? 'times' : null;
}

/** Clocks may hold their times on different days. */
function onDay(time: Date): Date {
  return set(new Date(0), { hours: time.getHours(), minutes: time.getMinutes() });
}
