import type { EntityId } from '../../core/entities/entity-slice';
import type { ProcessInstance } from '../../state/oxel/instances';

/** Knows what the technician has entered for his calls and the office doesn't have. */
export abstract class EnteredWork {
  abstract existsFor(callNr: number): boolean;
  /** Names what is lost with calls, or with services of them. */
  abstract lossesOf(entityName: string, ids: readonly EntityId[]): readonly string[];
  /** The calls that are done and of which the next steps would still send something. After a logout nobody comes to these. */
  abstract callsToReport(): readonly EntityId[];
  /** Whether nothing but this device has something of the call whose process comes to its end. */
  abstract isToBeSettled(process: ProcessInstance): boolean;
}
