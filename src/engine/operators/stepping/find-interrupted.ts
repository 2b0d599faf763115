import { findCurrentActivity } from '../../../state/oxel/current-process';
import { findRootElement } from '../../../state/oxel/definitions/find-definition';
import { findActivity, findProcess, type ProcessInstance } from '../../../state/oxel/instances';
import { isBehindEvent } from '../../paths/behind-event';
import type { EngineRun } from '../run/engine-run';

/** What an event has interrupted at an element to which the way behind it leads back; null where that begins anew. */
export function findInterrupted(
  { state, before }: EngineRun,
  process: ProcessInstance,
  elementId: string,
): string | null {
  const guid = process.interrupted?.[elementId];
  const current = findCurrentActivity(before.instances, findProcess(before.instances, process.guid));
  // Without a step between them it begins anew, and so do its timers; a screen that was finished since does, too.
  if (!guid || current?.id === elementId || findActivity(state.instances, guid)) return null;
  const { flowElements = {} } = findRootElement(state.definitions.rootElements, process.id) ?? {};
  return isBehindEvent(state.instances, process, flowElements) ? guid : null;
}
