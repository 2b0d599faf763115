/*
 * Describes a list entry as one section with three fieldsets: the arrival, the customer's address,
 * and details with two phone numbers and the status. There is a single breakpoint, and no element
 * is given a place in a grid.
 */
import type { LayoutTemplate } from '../model/layout-template';
import { defaultFieldset } from './default-fieldset';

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
            defaultFieldset('item_0_heading_0', 'heading', { headingType: 'teaser', color: 'primary' }, [
              { type: 'customArrival', config: {} },
            ]),
            defaultFieldset('item_0_heading_1', 'heading', { headingType: 'heading' }, [
              {
                type: 'customAddress',
                config: { entity: 'Task', addressGroup: 'CustomerAddress', prefixIcon: 'pin' },
              },
            ]),
            defaultFieldset('item_0_details_2', 'details', {}, [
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

function taskField(field: string, prefixIcon: string) {
  // These elements share one type, so only the position that `defaultFieldset` appends keeps their
  // ids apart, as in `item_0_details_2_entityFieldElement_0` for the first.
  return { type: 'entityFieldElement', config: { entity: 'Task', field, prefixIcon } };
}
