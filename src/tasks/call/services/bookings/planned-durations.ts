import { addSeconds } from 'date-fns';
import { isSetDate } from '../../../../core/dates/date-tests';
import { momentOnDay, todayAtMidnight } from '../../../../core/dates/times-of-day';
import type { SCService2Call, Task } from '../../../../core/entities/entity-types';
import { EnumServiceReportingType } from '../../../../core/entities/enums/calls/enum-service-reporting-type';
import { type BookedService, type BookingChanges, isRegistered } from './booked-service';

const { enumservicereportingtype_start_duration, enumservicereportingtype_time_recording } =
  EnumServiceReportingType;
const reportedWithStart: readonly (number | undefined)[] = [
  enumservicereportingtype_start_duration,
  enumservicereportingtype_time_recording,
];

/**
 * What a booking reports when nobody may enter it: the service's usual time, from the arrival on. Null for a booking that
 * was reported or holds a time already, unless that was only planned, too.
 */
export function plannedDuration(
  { SCService2Call, SCService }: Pick<BookedService, 'SCService2Call' | 'SCService'>,
  call: Task,
  isPlanned = false,
): BookingChanges | null {
  if (isRegistered(SCService2Call) || (hasTime(SCService2Call) && !isPlanned)) return null;
  const DurationSeconds = 60 * (SCService.Duration ?? 0);
  const Start = reportedWithStart.includes(SCService.ReportDurationConfig) && arrivalAt(call);
  return { DurationSeconds, ...(Start && { Start, Stop: addSeconds(Start, DurationSeconds) }) };
}

/** Null when nobody has arrived, nor planned to. */
export function arrivalAt({ TourArrival, TourDate = todayAtMidnight() }: Task): Date | null {
  return isSetDate(TourArrival) ? momentOnDay(TourArrival, TourDate) : null;
}

function hasTime({ Start, DurationSeconds }: SCService2Call): boolean {
  return isSetDate(Start) || (DurationSeconds ?? 0) > 0;
}
