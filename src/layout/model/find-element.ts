import type { ElementTemplate, LayoutTemplate } from './layout-template';

/** By the key of its value in the task's output. */
export function findElementIn(layout: LayoutTemplate, outputId: string): ElementTemplate | undefined {
  return elementsIn(layout).find((element) => element.outputId === outputId);
}

export function elementsIn({ breakpoints }: LayoutTemplate): readonly ElementTemplate[] {
  return breakpoints
    .flatMap(({ sections }) => sections)
    .flatMap(({ fieldsets }) => fieldsets)
    .flatMap(({ elements }) => elements);
}
