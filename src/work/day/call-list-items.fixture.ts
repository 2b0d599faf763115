/*
 * Builds call, break and interruption items for the specs from the few fields that a case cares
 * about. Defaults are spread first, so what a caller passes wins; data passed in more replaces the
 * default data as a whole and is not merged into it.
 */
import type { Interruption, Task } from '../../core/entities/entity-types';
import { type BreakItem, type InterruptionItem, type TaskItem, toTaskItem } from './call-list-item';

export function callItem(task: Partial<Task>, more: Partial<TaskItem> = {}): TaskItem {
  return { ...toTaskItem({ Nr: 1, ...task }, {}), ...more };
}

const pause = { tourIndex: 1, relations: [], disabled: true, readonly: true };

export function breakItem(more: Partial<BreakItem>): BreakItem {
  const data = { start: new Date(0), end: new Date(0), duration: 30, tourNr: 7 };
  return { Type: 'break', breakType: 1, sequenceNumber: 3, data, ...pause, ...more };
}

export function interruptionItem(
  interruption: Partial<Interruption>,
  more: Partial<InterruptionItem> = {},
): InterruptionItem {
  const data = { NR: 0, tagestour: 1, reihenfolge: 2, ...interruption };
  return { Type: 'interruption', sequenceNumber: 2, data, ...pause, ...more };
}
