import type { SCService, SCService2Call, SCServiceGroup } from '../../../../core/entities/entity-types';
import { EnumServiceReportingType } from '../../../../core/entities/enums/calls/enum-service-reporting-type';
import type { EntityGroup } from '../../../../core/entities/relations/entity-group';

/** A service with its group, as lists show it. */
export interface ListedService {
  readonly SCService: SCService;
  readonly SCServiceGroup: SCServiceGroup;
}

/** A service that is booked on the call. */
export interface BookedService extends ListedService {
  readonly SCService2Call: SCService2Call;
}

/** What a technician may enter on it. */
export type BookingChanges = Partial<
  Pick<SCService2Call, 'PlannedAmount' | 'DurationSeconds' | 'Start' | 'Stop'>
>;

/** Stands for the group of a service that has none. */
export function withoutGroup(Name: string): SCServiceGroup {
  return { NR: 0, Name, Id: '', Modified: new Date() };
}

/** The bookings whose service can still be had, each with its group. */
export function toBookedServices(groups: readonly EntityGroup[], noGroup: SCServiceGroup): BookedService[] {
  const booked = groups as readonly Partial<BookedService>[];
  return booked.flatMap(({ SCService2Call, SCService, SCServiceGroup = noGroup }) =>
    SCService2Call && SCService && SCService.IsActive !== false
      ? [{ SCService2Call, SCService, SCServiceGroup }]
      : [],
  );
}

export function isBooked({ SCService2Call }: Pick<BookedService, 'SCService2Call'>): boolean {
  return (SCService2Call.PlannedAmount ?? 0) > 0 || isRegistered(SCService2Call);
}

/** The server has been told of the booking. */
export function isRegistered({ ActualAmount }: SCService2Call): boolean {
  return (ActualAmount ?? 0) > 0;
}

/** The name of the group above the first of its services. */
export function getServiceHeader(
  { SCServiceGroup }: ListedService,
  index: number,
  services: readonly ListedService[],
): string | null {
  const isNew = index === 0 || services[index - 1].SCServiceGroup.NR !== SCServiceGroup.NR;
  return isNew ? (SCServiceGroup.Name ?? '') : null;
}

const { enumservicereportingtype_quantity, enumservicereportingtype_time_recording } =
  EnumServiceReportingType;

/** Unless the office says that it wants a time. */
export function isReportedByAmount(service?: SCService): boolean {
  return (
    (service?.ReportDurationConfig ?? enumservicereportingtype_quantity) === enumservicereportingtype_quantity
  );
}

export function serviceIcon(service: SCService): string {
  if (isReportedByAmount(service)) return 'list-outline';
  return service.ReportDurationConfig === enumservicereportingtype_time_recording
    ? 'timer-outline'
    : 'time-outline';
}
