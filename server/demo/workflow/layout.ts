import type { EntityName } from '../../../src/core/entities/entity-schema';
import type { EntityTypes } from '../../../src/core/entities/entity-types';
import type { WorkflowText } from './wording';

export interface LayoutTemplates {
  readonly base?: Template;
  /** Of one record of those that the screen lists. */
  readonly detail?: Template;
  readonly tourListItem?: Template;
  /** Of a call in the list of calls. */
  readonly task?: Template;
  /** Of lists of packages. */
  readonly groupHeaderItem?: Template;
  readonly listItem?: Template;
}

type Template = Readonly<Record<string, unknown>>;

interface Element {
  readonly type: string;
  readonly config: Readonly<Record<string, unknown>>;
  /** The key of its value; made from its place when it has none of its own. */
  readonly outputId?: string;
  readonly layout?: Readonly<Record<'x' | 'y' | 'width' | 'height', number>>;
}

interface Fieldset {
  readonly type: 'heading' | 'details' | 'buttonGroup';
  readonly config: Readonly<Record<string, unknown>>;
  readonly elements: readonly Element[];
}

/** A screen: what it shows from top to bottom, and the buttons at its foot, the main one last. */
export function page(main: readonly Fieldset[], buttons: readonly Element[]): LayoutTemplates {
  const footer = fieldset('buttonGroup', { align: 'space-between', wrap: 'wrap' }, buttons);
  return {
    base: {
      name: 'base',
      breakpoints: [
        {
          id: 'S',
          width: 0,
          active: true,
          pageColumns: 12,
          fieldsetColumns: 4,
          sections: [
            section('main_0', 'main', {}, main),
            section('footer_1', 'footer', { fixed: false, edge: 'fade' }, [footer]),
          ],
        },
      ],
    },
  };
}

/** A row of a list, in which facts stand next to each other in so many columns. */
export function listItem(fieldsetColumns: number, ...content: readonly Fieldset[]) {
  const sections = [section('item_0', 'item', {}, content)];
  return { name: 'item', breakpoints: [{ id: 'S', width: 0, active: true, fieldsetColumns, sections }] };
}

/** What is read first, in large type. */
export function headline(...elements: readonly Element[]): Fieldset {
  return fieldset('heading', { headingType: 'heading', condensed: true, prefixed: true }, elements);
}

/** A short line above what it speaks of. */
export function teaser(
  text: WorkflowText,
  look: Readonly<Record<string, unknown>> = { prefixed: true, color: 'primary' },
): Fieldset {
  const config = { headingType: 'teaser', condensed: true, ...look };
  return fieldset('heading', config, [words(text)]);
}

export function details(...elements: readonly Element[]): Fieldset {
  return fieldset('details', { expandable: false, prefixed: true }, elements);
}

const rowHeight = 9;

/** Short facts in one row, a column each. */
export function sideBySide(...elements: readonly Element[]): Fieldset {
  const placed = elements.map((element, x) => ({ ...element, layout: { x, y: 0, width: 1, height: 1 } }));
  const config = { expandable: false, condensed: true, ignoreLayoutGrid: false };
  return { type: 'details', config, elements: placed };
}

/** Short facts, two to a row. */
export function pairs(...elements: readonly Element[]): Fieldset {
  const placed = elements.map((element, at) => ({
    ...element,
    layout: { x: (at % 2) * 2, y: Math.floor(at / 2) * rowHeight, width: 2, height: rowHeight },
  }));
  const config = { expandable: false, condensed: true, prefixed: true, ignoreLayoutGrid: false };
  return { type: 'details', config, elements: placed };
}

export function words(customText: WorkflowText): Element {
  return { type: 'customText', config: { customText } };
}

export function address(): Element {
  return {
    type: 'customAddress',
    config: {
      entity: 'Task',
      addressGroup: 'CustomerAddress',
      navigationHandler: 'prefix',
      prefixIcon: 'navigate-circle-outline',
    },
  };
}

export function fact<Name extends EntityName>(
  entity: Name,
  field: keyof EntityTypes[Name] & string,
  label: WorkflowText,
  config: { readonly prefixIcon?: string; readonly link?: boolean } = {},
): Element {
  return { type: 'entityFieldElement', config: { entity, field, label, ...config } };
}

export function input<Name extends EntityName>(
  entity: Name,
  field: keyof EntityTypes[Name] & string,
  label: WorkflowText,
  config: { readonly required?: boolean; readonly scannable?: boolean; readonly clearable?: boolean } = {},
): Element {
  return { type: 'inputElement', outputId: field, config: { entity, field, label, ...config } };
}

export function openingHours(label: WorkflowText): Element {
  return { type: 'openingHours', config: { entity: 'Task', label, prefixIcon: 'time-outline' } };
}

/** Finishes the screen; the next gateway reads `outputId` as `Output.Id`. */
export function button(
  outputId: string,
  label: WorkflowText,
  config: { readonly fill?: 'outline'; readonly query?: WorkflowText; readonly finishesTask?: boolean } = {},
): Element {
  return { type: 'button', outputId, config: { label, finishesTask: true, ...config } };
}

function fieldset(
  type: Fieldset['type'],
  config: Readonly<Record<string, unknown>>,
  elements: readonly Element[],
): Fieldset {
  return { type, config: { ...config, ignoreLayoutGrid: true }, elements };
}

/** Ids tell the place of a part: "main_0", "main_0_details_2", "main_0_details_2_customText_0". */
function section(
  outputId: string,
  type: 'main' | 'footer' | 'item',
  config: Readonly<Record<string, unknown>>,
  fieldsets: readonly Fieldset[],
) {
  return {
    id: outputId,
    outputId,
    type,
    config,
    fieldsets: fieldsets.map((set, position) => {
      const setId = `${outputId}_${set.type}_${position}`;
      const elements = set.elements.map((element, at) => {
        const id = `${setId}_${element.type}_${at}`;
        return { id, outputId: id, ...element };
      });
      return { id: setId, outputId: setId, position, ...set, elements };
    }),
  };
}
