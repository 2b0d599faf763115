/** Where an event stands that the workflow waits for. */
export interface EventContext {
  /** The process whose records the event's texts and conditions read. */
  readonly processGuid: string;
  /** The moment from which a timer counts. */
  readonly startTimestamp?: Date;
  /** It is the event itself that has led here; a condition must turn true anew, and time must pass. */
  readonly hasFired?: boolean;
}
