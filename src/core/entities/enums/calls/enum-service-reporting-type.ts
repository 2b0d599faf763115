/**
 * Codes 0 to 3 for how a service is reported.
 */
export enum EnumServiceReportingType {
  enumservicereportingtype_quantity = 0,
  enumservicereportingtype_fix_duration = 1,
  enumservicereportingtype_start_duration = 2,
  enumservicereportingtype_time_recording = 3,
}
