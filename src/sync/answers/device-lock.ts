/** Tells the technician that the server refuses this device. The device's own service provides it. */
export abstract class DeviceLock {
  /** @param isContinuingAllowed offers to close the message in place of a logout */
  abstract performDeviceIdLock(isContinuingAllowed: boolean): void;
}
