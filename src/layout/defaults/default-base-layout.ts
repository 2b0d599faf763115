/*
 * Describes a screen with a single breakpoint: a main section with the task number, the customer's
 * address and two facts side by side, then a footer whose button group starts without elements.
 * `defaultFieldset` derives the element ids from the fieldset id and the position, so moving an
 * element changes its id. It also sets `condensed` and `prefixed` to true, which is why some
 * fieldsets here switch one of them off explicitly.
 */
import type { LayoutTemplate } from '../model/layout-template';
import { defaultFieldset } from './default-fieldset';

/** The call at a glance, for screens with buttons of their own that the workflow lays out none for. */
export const defaultBaseLayout: LayoutTemplate = {
  name: 'base',
  breakpoints: [
    {
      id: 'S',
      pageColumns: 12,
      fieldsetColumns: 4,
      sections: [
        {
          id: 'main_0',
          outputId: 'main_0',
          type: 'main',
          config: {},
          fieldsets: [
            defaultFieldset('main_0_heading_0', 'heading', { headingType: 'teaser', color: 'primary' }, [
              { type: 'entityFieldElement', config: { entity: 'Task', field: 'Nr' } },
            ]),
            defaultFieldset('main_0_details_1', 'details', { condensed: false }, [
              {
                type: 'customAddress',
                config: {
                  entity: 'Task',
                  addressGroup: 'CustomerAddress',
                  navigationHandler: 'default',
                  prefixIcon: 'navigate-circle-outline',
                },
              },
            ]),
            defaultFieldset('main_0_details_2', 'details', { ignoreLayoutGrid: false }, [
              taskFact(0, 'Duration', 'Planned duration', 'Geplante Dauer'),
              taskFact(2, 'Status', 'Status', 'Status'),
            ]),
          ],
        },
        {
          id: 'footer_1',
          outputId: 'footer_1',
          type: 'footer',
          config: { fixed: false, edge: 'fade' },
          fieldsets: [
            defaultFieldset(
              'footer_1_buttonGroup_0',
              'buttonGroup',
              { align: 'space-between', wrap: 'wrap', prefixed: false },
              [],
            ),
          ],
        },
      ],
    },
  ],
};

/** Half a line, from the given column on. */
function taskFact(x: number, field: string, en: string, de: string) {
  const label = [
    { lang: 'en', text: en },
    { lang: 'de', text: de },
  ];
  // A width of 2 is half of the 4 fieldset columns: `x` 0 covers columns 0 and 1, `x` 2 covers 2
  // and 3. Both facts have `y` 0, so they share a line.
  return {
    type: 'entityFieldElement',
    layout: { x, y: 0, width: 2, height: 9 },
    config: { entity: 'Task', field, label },
  };
}
