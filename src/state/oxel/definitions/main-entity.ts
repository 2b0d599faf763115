import type { WorkflowConfigs } from './workflow-definitions';

/** The entity type that each kind of process works on. */
export const mainEntityByImpl: Readonly<Record<string, string>> = {
  'root-process': 'Engineer',
  'call-process': 'Task',
  'tour-process': 'TourData',
  'customer-base-process': 'Customer',
};

/** A container process names its entity type in its options. */
export function getMainEntity(
  impl: string | null | undefined,
  configs: WorkflowConfigs | null | undefined,
): string | null {
  if (impl === 'container-process') return (configs?.['mainEntity'] as string | undefined) ?? null;
  return impl && Object.hasOwn(mainEntityByImpl, impl) ? mainEntityByImpl[impl] : null;
}
