/*
 * Reads the layout templates of a step and flattens a layout, from breakpoints through sections
 * and fieldsets, into one list that is searched by output id.
 */
import { isDefined } from '../../core/utility/values/type-tests';
import type { ElementDefinition } from '../../state/oxel/definitions/find-definition';
import type { ElementTemplate, LayoutTemplate } from './layout-template';
import { readLayoutTemplate } from './read-layout-template';

export function layoutsOf(step: ElementDefinition | null): readonly LayoutTemplate[] {
  // No step, or one without templates, gives an empty list.
  return Object.values(step?.layoutTemplates ?? {})
    .map(readLayoutTemplate)
    .filter(isDefined);
}

/** By the key of its value in the task's output. */
export function findElementIn(layout: LayoutTemplate, outputId: string): ElementTemplate | undefined {
  // If several breakpoints hold the same id, the element of the first one is found.
  return elementsIn(layout).find((element) => element.outputId === outputId);
}

export function elementsIn({ breakpoints }: LayoutTemplate): readonly ElementTemplate[] {
  return breakpoints
    .flatMap(({ sections }) => sections)
    .flatMap(({ fieldsets }) => fieldsets)
    .flatMap(({ elements }) => elements);
}
