/** A set of data that is synchronised and cached for itself. */
export enum SyncContext {
  /** The technician's own day; the only one that survives a restart. */
  Default = 'Default',
  /** Open calls that may be taken over. */
  CallPool = 'CallPool',
  /** A customer with his calls. */
  CustomerBase = 'CustomerBase',
  CustomerList = 'CustomerList',
}
