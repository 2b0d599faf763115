import type { Subscription } from 'rxjs';

/** Goes on beside the screens while a technician is logged in, and keeps nothing of him for the next one. */
export interface WorkCompanion {
  /**
   * Takes up what runs from the records of this device: after each login, and when the application starts with one. Gives
   * what it follows from then on, which ends by itself at the logout.
   */
  init?(): Subscription | void;
  forget?(): void | Promise<void>;
}

/** All companions together. The application's start provides it. */
export abstract class WorkCompanions {
  abstract initTimerServices(): Promise<void>;
  /** For the logout. */
  abstract forgetAll(): Promise<void>;
}
