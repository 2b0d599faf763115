import type { ElementConfig, ElementTemplate, LayoutFieldset } from '../model/layout-template';

/** The options of the elements that are fields of the form. */
export interface FormElementConfig extends ElementConfig {
  readonly required?: boolean;
  readonly checked?: boolean;
  readonly defaultValue?: unknown;
  readonly initialValue?: string;
  readonly inputType?: string;
  readonly pattern?: string;
  readonly minItems?: number;
  readonly maxItems?: number;
  /** "minLength", "maxDate" and the other limits. */
  readonly [bound: string]: unknown;
}

export type FormElement = ElementTemplate<FormElementConfig>;

/** The types of elements that are fields of the form. */
export const validInputElements: readonly string[] = [
  'customCheckbox',
  'customInput',
  'select',
  'signature',
  'listInput',
];

/** In the order of the screen; of several that share a key only the first one makes a field. */
export function formElementsIn(fieldsets: readonly LayoutFieldset[]): readonly FormElement[] {
  const elements = fieldsets
    .flatMap((fieldset) => fieldset.elements)
    .filter(({ type }) => validInputElements.includes(type));
  return elements.filter(
    ({ outputId }, at) => elements.findIndex((other) => other.outputId === outputId) === at,
  ) as FormElement[];
}

export function isNumberField({ type, config }: FormElement): boolean {
  return type === 'customInput' && config.inputType === 'number';
}
