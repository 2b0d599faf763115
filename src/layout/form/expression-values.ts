import { parseDecimal } from '../../core/utility/values/numbers';
import { isPlainObject } from '../../core/utility/values/type-tests';
import { type FormElement, isNumberField } from './form-elements';

export type FormValues = Readonly<Record<string, unknown>>;

/**
 * The values of a form as its expressions see them, by output ids: an empty field is undefined and a number field a
 * number, whatever its control holds. The entries of a list are seen in the same way.
 */
export function expressionValues(values: FormValues, elements: readonly FormElement[]): FormValues {
  const byId = new Map(elements.map((element) => [element.outputId, element]));
  return Object.fromEntries(
    Object.entries(values).map(([id, value]) => [id, expressionValue(value, byId.get(id))]),
  );
}

/** One value as expressions see it: the `value` of the element that they belong to. */
export function expressionValue(value: unknown, element: FormElement | undefined): unknown {
  if (value === '' || value === null) return undefined;
  if (element && isNumberField(element)) return parseDecimal(value) ?? undefined;
  if (!Array.isArray(value) || element?.type !== 'listInput') return value;
  const items = entryElementsOf(element);
  return value.map((entry: unknown) => (isPlainObject(entry) ? expressionValues(entry, items) : entry));
}

/** What an entry of a list is made of. */
export function entryElementsOf({ config }: FormElement): readonly FormElement[] {
  return Array.isArray(config['items']) ? (config['items'] as FormElement[]) : [];
}
