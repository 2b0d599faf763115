import type { TaskType } from '../../../core/entities/entity-types';
import { getEntityLabel } from '../../../core/entities/get-entity-label';

/** What a call type is called in the language of the user; its name where nobody has translated it. */
export function taskTypeLabel(type: TaskType): string {
  return getEntityLabel(type) || (type.Name ?? '');
}
