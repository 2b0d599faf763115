import type {
  ElementTemplate,
  FieldsetConfig,
  LayoutFieldset,
  LayoutTemplate,
} from '../model/layout-template';

/** A call in a list, for workflows that lay out none: when, where, whom to ring up and how far it is. */
export const defaultTaskItemLayout: LayoutTemplate = {
  name: 'task',
  breakpoints: [
    {
      id: 'S',
      sections: [
        {
          id: 'item_0',
          outputId: 'item_0',
          type: 'item',
          config: {},
          fieldsets: [
            fieldset('item_0_heading_0', 'heading', { headingType: 'teaser', color: 'primary' }, [
              { type: 'customArrival', config: {} },
            ]),
            fieldset('item_0_heading_1', 'heading', { headingType: 'heading' }, [
              {
                type: 'customAddress',
                config: { entity: 'Task', addressGroup: 'CustomerAddress', prefixIcon: 'pin' },
              },
            ]),
            fieldset('item_0_details_2', 'details', {}, [
              taskField('Phone', 'call'),
              taskField('MobilePhone', 'call'),
              taskField('Status', 'information-circle-outline'),
            ]),
          ],
        },
      ],
    },
  ],
};

type Element = Pick<ElementTemplate, 'type'> & { readonly config: object };

function fieldset(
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

function taskField(field: string, prefixIcon: string): Element {
  return { type: 'entityFieldElement', config: { entity: 'Task', field, prefixIcon } };
}
