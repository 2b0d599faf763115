/** What the server's report service complains of. */
export enum ReportServiceErrorCode {
  /**
   * The numbers are written out, so adding or sorting members shifts no code. They start at 1: a
   * code of 0 matches no member.
   */
  CallIDDMissing = 1,
  UserIDMissing = 2,
  UnknownCall = 3,
  UnknownUser = 4,
  ReportTemplateNotFound = 5,
  ReportTemplateFileNotFound = 6,
  ReportTemplateErroneous = 7,
  ReportTemplateTypeMismatch = 8,
  ReportValidationFailed = 9,
  ReportSavingFailed = 10,
  UnknownOrderType = 11,
  TemplateMappingNotFound = 12,
  TemplateFileNameInvalid = 13,
  TemplateFileAlreadyInUse = 14,
  DeletingFailed = 15,
  TemplateAlreadyUpToDate = 16,
}
