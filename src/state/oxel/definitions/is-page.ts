import { BpmnElementType } from './bpmn-element-type';
import { isUserActivity, waitsForEvent } from './element-kinds';
import { findRootElement } from './find-definition';
import type { RootElements } from './workflow-definitions';

interface Step {
  readonly $type: string;
  /** Of a call activity. */
  readonly calledElement?: string;
}

/** The steps that a user can look at: a called process that holds nothing but operations would be an empty page. */
export function isPage(rootElements: RootElements, step: Step): boolean {
  const isCall = step.$type === BpmnElementType.CallActivity;
  return isUserActivity(step) && (!isCall || holdsPage(rootElements, step.calledElement, []));
}

function holdsPage(rootElements: RootElements, id: string | undefined, around: readonly string[]): boolean {
  const process = findRootElement(rootElements, id);
  if (!process || !id) return true;
  return Object.values(process.flowElements ?? {}).some((element) =>
    element.$type === BpmnElementType.CallActivity
      ? !around.includes(element.calledElement ?? '') &&
        holdsPage(rootElements, element.calledElement, [...around, id])
      : isUserActivity(element) || waitsForEvent(element),
  );
}
