import { subMinutes } from 'date-fns';
import { minutesOfDay } from '../../core/dates/times-of-day';
import type { TourData } from '../../core/entities/entity-types';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { EnumTourStatus } from '../../core/entities/enums/resources/enum-tour-status';
import { clearFlag, setFlag } from '../../core/utility/values/bit-flags';
import { MobileSendTimeStampType } from '../../sync/messages/working-time/mobile-send-time-stamp';

const running = EnumTaskStatus.task_status_05_arrival;
const over = EnumTaskStatus.task_status_06_done;
const minutesOfWholeDay = 1440;

/**
 * What a reported event changes in its tour. A break takes the time of day at which it really began, and then the
 * minutes that it really took.
 */
export function applyTimestampToTour(
  tour: TourData,
  type: MobileSendTimeStampType,
  time: Date,
): Partial<TourData> {
  const minute = minutesOfDay(time);
  const status = tour.Status ?? EnumTourStatus.tourstatus_none;
  const paused = setFlag(status, EnumTourStatus.tourstatus_paused);
  const resumed = clearFlag(status, EnumTourStatus.tourstatus_paused);
  switch (type) {
    case MobileSendTimeStampType.ArbeitsBeginn:
      return { Status: setFlag(status, EnumTourStatus.tourstatus_workstart) };
    case MobileSendTimeStampType.ArbeitsEnde:
      return { Status: setFlag(status, EnumTourStatus.tourstatus_workend) };
    case MobileSendTimeStampType.PausenBeginn:
      return { Break1Status: running, Break1: minute, Break1Start: minute, Status: paused };
    case MobileSendTimeStampType.PausenEnde:
      return { Break1Status: over, Break1Minutes: minutesSince(tour.Break1Start, time), Status: resumed };
    case MobileSendTimeStampType.AllgAbwesenheitBeginn:
      return { Break2Status: running, Break2: minute, Status: paused };
    case MobileSendTimeStampType.AllgAbwesenheitEnde:
      return { Break2Status: over, Break2Minutes: minutesSince(tour.Break2, time), Status: resumed };
    case MobileSendTimeStampType.StauBeginn:
      return { Break3Status: running, Break3: minute, Status: paused };
    case MobileSendTimeStampType.StauEnde:
      return { Break3Status: over, Break3Minutes: minutesSince(tour.Break3, time), Status: resumed };
    default:
      return { Status: status };
  }
}

/**
 * The begin is a minute of a day: a break that ends earlier on the clock went over midnight. In a night in which the
 * clocks change it took an hour less than they say, or an hour more.
 */
function minutesSince(begin = 0, end: Date): number {
  const byClock = (minutesOfDay(end) - begin + minutesOfWholeDay) % minutesOfWholeDay;
  const byChange = end.getTimezoneOffset() - subMinutes(end, byClock).getTimezoneOffset();
  // A clock that was set back may show less than at the begin, on the same day.
  return (byClock + byChange) % minutesOfWholeDay;
}
