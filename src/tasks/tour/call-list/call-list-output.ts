import type { TaskItem } from '../../../work/day/call-list-item';
import type { CallListOutput } from '../../../state/oxel/task-output';

/** What the choice of a call leaves to the steps after it. */
export function generateCallListOutput({ Type, data, disabled, readonly }: TaskItem): CallListOutput {
  const id = String(data.Nr);
  return {
    Id: id,
    Type: 'CallListOutput',
    CallListItemType: Type,
    CallListItemId: id,
    disabled,
    readonly,
  };
}
