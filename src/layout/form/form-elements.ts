import type { ElementConfig, ElementTemplate, LayoutFieldset } from '../model/layout-template';

/** The options of the elements that are fields of the form. */
export interface FormElementConfig extends ElementConfig {
  readonly required?: unknown;
  readonly checked?: boolean;
  readonly defaultValue?: unknown;
  readonly initialValue?: string | number;
  readonly inputType?: string;
  readonly pattern?: string;
  readonly minItems?: number;
  readonly maxItems?: number;
  /** "minLength", "maxDate" and the other limits. */
  readonly [bound: string]: unknown;
}

export type FormElement = ElementTemplate<FormElementConfig>;

/** An input that stands for a field of a record. */
export type RecordElement = ElementTemplate<
  FormElementConfig & { readonly entity: string; readonly field: string }
>;

/** The types of elements whose values make the task's output. */
export const validInputElements: readonly string[] = [
  'customCheckbox',
  'customInput',
  'select',
  'signature',
  'listInput',
];

/** In the order of the screen. */
export function formElementsIn(fieldsets: readonly LayoutFieldset[]): readonly FormElement[] {
  return elementsOf(fieldsets).filter(({ type }) => validInputElements.includes(type)) as FormElement[];
}

export function recordElementsIn(fieldsets: readonly LayoutFieldset[]): readonly RecordElement[] {
  return elementsOf(fieldsets).filter(isRecordElement);
}

export function isRecordElement(element: ElementTemplate<ElementConfig>): element is RecordElement {
  return element.type === 'inputElement';
}

export function isNumberField({ type, config }: FormElement): boolean {
  return type === 'customInput' && config.inputType === 'number';
}

function elementsOf(fieldsets: readonly LayoutFieldset[]): readonly ElementTemplate[] {
  return fieldsets.flatMap(({ elements }) => elements);
}
