import type { ElementDefinition } from './definitions/find-definition';
import type { FlowElement, ProcessDefinition, WorkflowConfigs } from './definitions/workflow-definitions';
import type { InstanceState, ProcessInstance } from './instances';

/** What a screen receives of its activity: the definition and how much may be changed. */
export type ActivityView<Configs extends object = WorkflowConfigs> = Omit<
  FlowElement & Pick<ProcessDefinition, 'flowElements' | 'loopCharacteristics'>,
  'configs'
> & {
  readonly configs?: Configs;
  readonly readOnly: boolean;
  readonly state?: InstanceState;
  /** A later step has locked what this one holds. */
  readonly contentLocked: boolean;
};

export function toActivityView(
  definition: ElementDefinition | null,
  readOnly: boolean,
  state: InstanceState | undefined,
  contentLocked: boolean,
): ActivityView | null {
  return definition && { ...definition, readOnly, state, contentLocked };
}

export function isActivityReadOnly(parent: ProcessInstance | null, guid: string): boolean {
  return parent !== null && (parent.currentActivity !== guid || parent.readOnly);
}

/** Locked is what was completed before the locking step; the steps after it stay open for work. */
export function isContentLocked(parent: ProcessInstance | null, guid: string): boolean {
  if (!parent) return false;
  const completed = parent.completedActivityGuids;
  const lockedBefore = parent.lockBefore ? completed.indexOf(parent.lockBefore) : -1;
  return parent.readOnly || completed.slice(0, Math.max(lockedBefore, 0)).includes(guid);
}
