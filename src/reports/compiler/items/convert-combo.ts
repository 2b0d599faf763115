/*
 * Turns a combo item into a select input whose options come from its own children or from a named
 * list of constants. A child becomes a bare string or an object of value, text and group, while a
 * list stays an expression under `constants`. Apart from that, the filter that the item names
 * decides the active group. A target or an unknown data type only adds a warning, and the
 * conversion goes on.
 */
import { TypeConstructors as t } from '../../../expressions/typed/types/type-constructors';
import { type Expression, isExpression } from '../../form/expression';
import type { SelectInput, SelectOption } from '../../form/pell-form';
import type { ReportConversionContext } from '../context/report-conversion-context';
import { emitExpression, textConstant } from '../expressions/emit-expression';
import { valueReference } from '../expressions/references';
import { normalizeItemId } from '../template/item-ids';
import { requireAttribute, type TemplateElement } from '../template/template-element';
import { commonFields } from './common-fields';

/**
 * Compared strictly, so an item without a dataSource is not manual: it goes on to listedOptions,
 * and its children are not read.
 */
const manualSource = '0';
const dictionaryType = '0';

const optionLists: Readonly<Record<string, string>> = {
  '1': 'taskTypeDisplayIdOptions',
  '2': 'engineerDisplayIdOptions',
  '3': 'materialDisplayIdOptions',
  '4': 'serviceDisplayIdOptions',
  '5': 'materialGroupOptions',
  '6': 'serviceGroupOptions',
};

export function convertCombo(item: TemplateElement, context: ReportConversionContext): SelectInput {
  const { id, target, dataSource, children } = item;
  if (target)
    context.addMessage(
      'warning',
      `Item "${id}": Pell Forms do not support combobox target elements yet (targeting "${target}").`,
      item,
    );
  return {
    type: 'selectInput',
    ...commonFields(item, context),
    options:
      dataSource === manualSource
        ? children.map((option) => manualOption(option, context))
        : listedOptions(item, context),
    activeGroup: activeGroupOf(item, context),
  };
}

function manualOption(option: TemplateElement, context: ReportConversionContext): SelectOption {
  const { key, val, filter } = option;
  // Key "A" with val "A" and no filter gives just "A"; key "A" with val "1" gives an object with
  // the value "1" and a text made from "A". A key that passes for an expression also takes the
  // object form.
  if (key && key === val && !filter && !isExpression(key)) return key;
  return {
    value: val || null,
    text: key === val ? undefined : textConstant(requireAttribute(option, 'key'), context),
    group: filter || undefined,
  };
}

function listedOptions(
  item: TemplateElement,
  context: ReportConversionContext,
): Expression | readonly SelectOption[] {
  const { id, dataType = '', dataSet = '' } = item;
  // Type "0" with the data set "My Set" gives `constants.customOptions.MySet`, type "2" gives
  // `constants.engineerDisplayIdOptions`.
  const list =
    dataType === dictionaryType ? `customOptions.${normalizeItemId(dataSet)}` : optionLists[dataType];
  if (list) return emitExpression(`constants.${list}`, context);
  context.addMessage('warning', `Item "${id}": Unknown data type "${dataType}".`, item);
  return [];
}

/** What the filter reads that the options are chosen by. */
function activeGroupOf(
  { filterBy }: TemplateElement,
  context: ReportConversionContext,
): Expression | undefined {
  const filter = context.findItem(filterBy ?? '');
  if (filter?.$type !== 'filter') return undefined;
  const reference = valueReference(filter.target ?? '', context);
  return reference === undefined
    ? undefined
    : emitExpression(reference, context, { resultType: t.nullable(t.string) });
}
