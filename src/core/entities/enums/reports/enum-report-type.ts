/**
 * Tells call reports from customer reports, with 0 for neither.
 */
export enum EnumReportType {
  enumreporttype_none = 0,
  enumreporttype_call_report = 1,
  enumreporttype_customer_report = 2,
}
