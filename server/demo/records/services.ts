import { EnumServiceReportingType } from '../../../src/core/entities/enums/calls/enum-service-reporting-type';
import { recordList } from './record-list';

export const serviceGroups = recordList('SCServiceGroup', [{ NR: 1, Id: 'WATER', Name: 'Water' }]);

export const services = recordList('SCService', [
  {
    NR: 1,
    Id: 'L-1',
    Name: 'Change filter',
    ServiceGroup_Nr: 1,
    Duration: 15,
    IsActive: true,
    LocalizationID: 'service.filter',
    ReportDurationConfig: EnumServiceReportingType.enumservicereportingtype_quantity,
  },
  {
    NR: 2,
    Id: 'L-2',
    Name: 'Take water sample',
    ServiceGroup_Nr: 1,
    Duration: 10,
    IsActive: true,
    LocalizationID: 'service.sample',
    ReportDurationConfig: EnumServiceReportingType.enumservicereportingtype_fix_duration,
  },
]);

export const bookedServices = recordList('SCService2Call', [
  { NR: 1, TaskNr: 17, ServiceNr: 1, PlannedAmount: 2 },
]);
