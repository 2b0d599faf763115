import type { Signal } from '@angular/core';

/** Tells a hosted screen which activity it shows. */
export interface ActivityAnnouncement {
  /** Of a process screen: the process that it shows. */
  readonly guid: string;
  /** The process that the activity belongs to. */
  readonly parentGuid: string;
  /** The name of the screen. */
  readonly impl: string;
}

/** What the activity loader needs of a screen. */
export interface HostedScreen {
  /** A screen that is kept receives the next activity of its name here. */
  readonly currentActivity: Signal<ActivityAnnouncement | undefined>;
  /** Done before the technician turns to another step or out of the process; false when he wants to stay. */
  leave?(): Promise<boolean>;
}
