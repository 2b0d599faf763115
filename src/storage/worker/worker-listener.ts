import type { NamedChange } from '../../core/entities/entity-changes';

/** An error as it crosses from the worker: an `Error` of an unusual kind would lose its name. */
export interface FailureRecord {
  readonly name: string;
  readonly message: string;
  readonly stack: string;
}

/** Takes a portion of changes over, in the order in which they come. */
export type ChangeReceiver = (portion: readonly NamedChange[]) => void | Promise<void>;

/** What the worker tells the application without being asked. */
export interface WorkerListener {
  /** A write has failed that nobody waits for any more. */
  reportFailure(error: FailureRecord, context: string): void;
  writeLogMessage(text: string): void;
}

export function toFailureRecord(error: unknown): FailureRecord {
  return error instanceof Error
    ? { name: error.name, message: error.message, stack: error.stack ?? '' }
    : { name: 'Error', message: String(error), stack: '' };
}
