/**
 * Missing is -1, so a test for more than zero finds manual and scanned.
 */
export enum EnumPackageHandlingState {
  package_handling_status_unhandled = 0,
  package_handling_status_missing = -1,
  package_handling_status_manual = 1,
  package_handling_status_scanned = 2,
}
