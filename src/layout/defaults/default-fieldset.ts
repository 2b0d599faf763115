import type { ElementTemplate, FieldsetConfig, LayoutFieldset } from '../model/layout-template';

type Element = Pick<ElementTemplate, 'type' | 'config'> & Partial<Pick<ElementTemplate, 'layout'>>;

/** A fieldset of a layout that the application brings along; the ids of its elements tell their places. */
export function defaultFieldset(
  id: string,
  type: string,
  config: FieldsetConfig,
  elements: readonly Element[],
): LayoutFieldset {
  return {
    id,
    outputId: id,
    type,
    config: { condensed: true, prefixed: true, ...config },
    elements: elements.map((element, at) => {
      const elementId = `${id}_${element.type}_${at}`;
      return { id: elementId, outputId: elementId, ...element };
    }),
  };
}
