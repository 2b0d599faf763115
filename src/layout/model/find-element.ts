import type { ElementTemplate, LayoutTemplate } from './layout-template';

/** By the key of its value in the task's output. */
export function findElementIn(
  { breakpoints }: LayoutTemplate,
  outputId: string,
): ElementTemplate | undefined {
  return breakpoints
    .flatMap(({ sections }) => sections)
    .flatMap(({ fieldsets }) => fieldsets)
    .flatMap(({ elements }) => elements)
    .find((element) => element.outputId === outputId);
}
