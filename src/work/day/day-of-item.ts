import type { TourData } from '../../core/entities/entity-types';
import { timeOfInterruption } from './begin-of-interruption';
import { type CallListItem, isBreakItem, isPauseItem } from './call-list-item';
import { workingDayOf } from './day-at-work';
import { timeOfItem } from './time-of-item';

/**
 * The day under which an item is listed: a pause after midnight belongs to the same one as the calls around it.
 *
 * @param tour of a pause
 */
export function dayOfItem(item: CallListItem, tour: TourData | null): Date | undefined {
  if ('TourDate' in item.data) return item.data.TourDate;
  const time = timeOfItem(item);
  // An interruption without a time has the midnight with which its day begins.
  const hasTime = isPauseItem(item) && (isBreakItem(item) || timeOfInterruption(item.data));
  return hasTime ? workingDayOf(time, tour) : time;
}
