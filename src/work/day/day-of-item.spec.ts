/*
 * Checks that an item is listed under the day on which its work began, even if its own time lies
 * after midnight. Calls take their tour's date as it is; pauses are assigned by the hours of the
 * tour.
 */
import type { TourData } from '../../core/entities/entity-types';
import type { CallListItem } from './call-list-item';
import { breakItem, callItem, interruptionItem } from './call-list-items.fixture';
import { dayOfItem } from './day-of-item';

const at = (day: number, hours = 0) => new Date(2024, 2, day, hours);
const byNight: TourData = {
  Nr: 7,
  Date: at(5),
  Begin: new Date(1970, 0, 1, 22),
  End: new Date(1970, 0, 1, 6),
};

// Without a tour the day turns at 0:30. The absence without a time has midnight, which would fall
// to the 4th if it were treated like a real time.
it.each<[string, CallListItem, TourData | null]>([
  ['a call after midnight', callItem({ TourDate: at(5), TourArrival: at(6, 2) }), byNight],
  ['a break after midnight', breakItem({ time: at(6, 2) }), byNight],
  ['an absence after midnight', interruptionItem({ Start: at(6, 2) }, { time: at(6, 2) }), byNight],
  ['an absence by day', interruptionItem({ Start: at(5, 9) }, { time: at(5, 9) }), null],
  ['an absence without a time', interruptionItem({ Date: at(5) }, { time: at(5) }), null],
])('lists %s under the day on which the work began', (_, item, tour) => {
  expect(dayOfItem(item, tour)).toEqual(at(5));
});
