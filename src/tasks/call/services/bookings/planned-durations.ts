import { addSeconds } from 'date-fns';
import { isValidDate } from '../../../../core/dates/date-tests';
import type { SCService2Call, Task } from '../../../../core/entities/entity-types';
import { EnumServiceReportingType } from '../../../../core/entities/enums/calls/enum-service-reporting-type';
import type { BookedService } from './booked-service';
import type { BookingChanges } from './unsent-bookings.service';

const { enumservicereportingtype_start_duration, enumservicereportingtype_time_recording } =
  EnumServiceReportingType;
const reportedWithStart: readonly (number | undefined)[] = [
  enumservicereportingtype_start_duration,
  enumservicereportingtype_time_recording,
];

/**
 * What a booking reports when nobody may enter it: the service's usual time, from the arrival on. Null for a booking that
 * holds a time already.
 */
export function plannedDuration(
  { SCService2Call, SCService }: Pick<BookedService, 'SCService2Call' | 'SCService'>,
  { TourArrival }: Task,
): BookingChanges | null {
  if (hasTime(SCService2Call)) return null;
  const DurationSeconds = 60 * (SCService.Duration ?? 0);
  const isWithStart = reportedWithStart.includes(SCService.ReportDurationConfig) && isValidDate(TourArrival);
  return {
    DurationSeconds,
    ...(isWithStart && { Start: TourArrival, Stop: addSeconds(TourArrival, DurationSeconds) }),
  };
}

function hasTime({ Start, DurationSeconds }: SCService2Call): boolean {
  return Number(Start ?? 0) > 0 || (DurationSeconds ?? 0) > 0;
}
