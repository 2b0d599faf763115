import { autoFormatDate } from '../../../core/dates/date-texts';
import type { DataTableColumn } from '../../../widgets/data-table/data-table-column';
import type { FormValues } from '../../form/expression-values';
import type { FormElement } from '../../form/form-elements';
import { choicesFor, type SelectOption } from '../fields/choices-for';

/** What an entry of a list is filled in with. */
const fieldTypes = ['customInput', 'customCheckbox', 'select'];
/** What its form shows beside. */
const shownTypes = [...fieldTypes, 'customText', 'separator'];
const dateTypes: readonly unknown[] = ['date', 'time', 'datetime'];

export function fieldsOfEntry(items: readonly FormElement[] = []): readonly FormElement[] {
  return items.filter(({ type }) => fieldTypes.includes(type));
}

export function shownInEntryForm(items: readonly FormElement[] = []): readonly FormElement[] {
  return items.filter(({ type }) => shownTypes.includes(type));
}

export function columnOf(
  { outputId, type, config }: FormElement,
  title: string | undefined,
  entries: readonly FormValues[],
): DataTableColumn {
  const options = config['options'] as readonly SelectOption[] | undefined;
  const chosen = entries.map((entry) => entry[outputId]);
  return {
    columnId: outputId,
    title,
    ...(type === 'select' && { selectOptions: choicesFor(options, chosen) }),
  };
}

/** An entry as the table shows it: dates in the form of the language. */
export function rowOfEntry(entry: FormValues, fields: readonly FormElement[]): FormValues {
  const dates = fields.filter(({ config }) => dateTypes.includes(config.inputType));
  const texts = dates.map(({ outputId }) => [outputId, autoFormatDate(entry[outputId])]);
  return { ...entry, ...Object.fromEntries(texts) };
}

/** What an entry holds of its fields; one that it lacks is empty, not as it would begin. */
export function valuesToEdit(entry: FormValues, fields: readonly FormElement[]): FormValues {
  return Object.fromEntries(
    fields.map(({ outputId, type }) => [
      outputId,
      entry[outputId] ?? (type === 'customCheckbox' ? false : ''),
    ]),
  );
}
