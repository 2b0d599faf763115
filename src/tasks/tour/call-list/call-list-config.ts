import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import type { BreakConfig } from '../../../work/pauses/breaks/break-buttons';
import type { TaskListConfig } from '../../../work/task-list/task-list-config';

/** What a workflow may say of the list of calls. */
export interface CallListConfig extends TaskListConfig, BreakConfig {
  /** Minutes after now at which a confirmed interruption may end; 0 sets no limit. */
  readonly maxTimeOverDraft?: number;
  /** How the plates for related calls name them. */
  readonly relationText?: WorkflowText;
  readonly showFinalizeButton?: boolean;
  readonly finalizeButtonLabel?: WorkflowText;
  readonly finalizeButtonOutputId?: string;
  /** Asked before the list is finished. */
  readonly finalizeButtonQuery?: WorkflowText;
  readonly finalizeButtonPosition?: string;
  readonly finalizeButtonDisableCondition?: ConditionNode;
}

const defaults: CallListConfig = { relationText: [{ lang: 'en', text: '{{Task.Id}}' }] };

export function readCallListConfig(configs: CallListConfig | null): CallListConfig {
  return { ...defaults, ...configs };
}
