import { isProcess } from './element-kinds';
import type { FlowElement, ProcessDefinition, RootElements } from './workflow-definitions';

export type ElementDefinition = ProcessDefinition | FlowElement;

export function findRootElement(
  rootElements: RootElements,
  id: string | null | undefined,
): ProcessDefinition | null {
  return id && Object.hasOwn(rootElements, id) ? rootElements[id] : null;
}

/** A document may hold several processes; the first one is run. */
export function findRootProcess(rootElements: RootElements): ProcessDefinition | null {
  return Object.values(rootElements).find(isProcess) ?? null;
}

export function findElementDefinition(rootElements: RootElements, id: string): ElementDefinition | null {
  const root = findRootElement(rootElements, id) ?? findRootElementHolding(rootElements, id);
  if (!root) return null;
  return root.id === id ? root : findFlowElement(root, id);
}

export function findRootElementHolding(rootElements: RootElements, id: string): ProcessDefinition | null {
  return Object.values(rootElements).find((root) => findFlowElement(root, id) !== null) ?? null;
}

export function findFlowElement(
  process: ProcessDefinition | null | undefined,
  id: string | null | undefined,
): FlowElement | null {
  const elements = process?.flowElements;
  return elements && id && Object.hasOwn(elements, id) ? elements[id] : null;
}

/** What the header and the side menu call a line of work that an event has started: its author may have given no label. */
export function labelOfLine(process: ProcessDefinition | null, start: FlowElement | null): string {
  return start?.parallelProcessConfig?.label || start?.name || process?.name || '';
}
