import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import type { TaskListConfig } from '../../../work/task-list/task-list-config';

/** What a workflow may say of the list of calls. */
export interface CallListConfig extends TaskListConfig {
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

/** Options that the workflow's editor left empty count as missing. */
export function readCallListConfig(configs: CallListConfig | null): CallListConfig {
  const given = Object.entries(configs ?? {}).filter(([, value]) => value !== null && value !== '');
  // Breaks and interruptions can't be started from here yet: none may hold up the calls behind it.
  return { ...defaults, ...Object.fromEntries(given), absenceFeedback: 'Disabled' };
}
