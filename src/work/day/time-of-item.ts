import { unsetDate } from '../../core/dates/date-tests';
import { readDate } from '../../core/dates/server-dates';
import type { CallListItem } from './call-list-item';

/** A list that was stored meanwhile holds its times as texts. */
export function timeOfItem({ time }: CallListItem): Date {
  return typeof time === 'string' ? readDate(time) : (time ?? unsetDate);
}
