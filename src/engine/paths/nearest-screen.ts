import { findRootElement } from '../../state/oxel/definitions/find-definition';
import type { FlowElement, RootElements } from '../../state/oxel/definitions/workflow-definitions';
import { findPath } from './find-path';
import { withCalledSteps } from './steps-ahead';

/**
 * Of the screens of a process the one from which such a step is reached soonest, be it in a called process; the last one
 * where none leads there.
 *
 * @param screens the ids of their elements
 * @returns its place among them
 */
export function findNearestScreen(
  rootElements: RootElements,
  processId: string,
  screens: readonly string[],
  isWanted: (step: FlowElement) => boolean,
): number {
  const elements = findRootElement(rootElements, processId)?.flowElements ?? {};
  const wanted = Object.values(elements).filter((element) =>
    withCalledSteps(rootElements, [element]).some(isWanted),
  );
  const distances = screens.map((screen) =>
    Math.min(...wanted.map(({ id }) => findPath(elements, screen, id)?.length ?? Infinity)),
  );
  return distances.lastIndexOf(Math.min(...distances));
}
