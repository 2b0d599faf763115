/*
 * Walks through the items of a container and makes of each the form item that fits its tag, or
 * none. The context puts them in sequence, convertItem picks the conversion, and fields that are
 * undefined are taken out of the result. Groups call the walk again for their children, and lists
 * get it as an argument, so containers can be nested. A kind that the form can't show adds a
 * message and is left out, without stopping the others.
 */
import type { PellFormItem } from '../../form/pell-form';
import { readFlag } from '../context/attribute-values';
import { fontSizeOf, type ReportConversionContext } from '../context/report-conversion-context';
import { bindingText } from '../expressions/binding-text';
import { textConstant } from '../expressions/emit-expression';
import { negatedCondition } from '../expressions/references';
import { requireAttribute, type TemplateElement } from '../template/template-element';
import { commonFields, labelText } from './common-fields';
import { convertCombo } from './convert-combo';
import { convertDateTime } from './convert-date-time';
import { convertField } from './convert-field';
import { convertList } from './convert-list';
import { convertTable } from './convert-table';

/**
 * The list converter takes the walk as a parameter of this type. It thus needs only a type from
 * here, and the two modules don't import each other at run time.
 */
export type ConvertItems = (
  items: readonly TemplateElement[],
  context: ReportConversionContext,
) => readonly PellFormItem[];

/** A label that is so much larger than the average text is a heading. */
const headingRatio = 1.25;

/** The items of a page, a group or an entry as the form has them, in their order. */
export const convertItems: ConvertItems = (items, context) =>
  context.inSequence(items).flatMap((item) => {
    const converted = convertItem(item, context);
    return converted ? withoutAbsentFields(converted) : [];
  });

function convertItem(item: TemplateElement, context: ReportConversionContext): PellFormItem | undefined {
  const { $type } = item;
  // A function, so that the condition is converted only in the cases that use it. It is negated
  // because the template says when an item is visible and the form when it is hidden.
  const hidden = () => negatedCondition(item, 'visibleIf', context);
  switch ($type) {
    case 'field':
      return convertField(item, context);
    case 'check':
      // The label and the default value stand behind the spread so that they replace common fields
      // of the same name.
      return {
        type: 'checkboxInput',
        ...commonFields(item, context),
        label: textConstant(requireAttribute(item, 'text'), context),
        defaultValue: readFlag(item, 'checked', context),
      };
    case 'datetime':
      return convertDateTime(item, context);
    case 'signature':
      return { type: 'signatureInput', ...commonFields(item, context) };
    case 'combo':
      return convertCombo(item, context);
    case 'list':
      return convertList(item, context, convertItems);
    case 'label':
      // Labels are compared as objects, not by id: the context must hold the very elements that
      // are converted here. One that it has matched gets no item of its own.
      if ([...context.matchingLabels.values()].includes(item)) return undefined;
      return {
        type: isHeading(item, context) ? 'heading' : 'text',
        hidden: hidden(),
        text: labelText(item, context),
      };
    case 'formatlabel': {
      const text = bindingText(item.text, 'displayString', context);
      return text === undefined ? undefined : { type: 'text', hidden: hidden(), text };
    }
    case 'image':
      return { type: 'image', hidden: hidden(), image: `data:image/bmp;base64,${item.data}` };
    case 'divider':
      return { type: 'separator', hidden: hidden() };
    case 'group':
      // A group without "text" throws in requireAttribute instead of adding a message, and nothing
      // here catches that.
      return {
        type: 'group',
        hidden: hidden(),
        title: textConstant(requireAttribute(item, 'text'), context),
        items: convertItems(item.children, context),
        readonly: negatedCondition(item, 'enabledIf', context),
      };
    case 'material':
    case 'service':
      return convertTable($type, item, context);
    // These show nothing themselves, so they are left out without a message. Others read them
    // through the context, as convertCombo does with a filter.
    case 'validation':
    case 'condition':
    case 'filter':
      return undefined;
    // Known kinds that are skipped are told as "info", a tag that isn't known as an "error".
    case 'printframe':
    case 'callreport':
      context.addMessage(
        'info',
        `Item "${item.id}": Skipped because "${$type}" items are not supported by Pell Forms.`,
        item,
      );
      return undefined;
    default:
      context.addMessage('error', `Item "${item.id}": Unknown item type "${$type}".`, item);
      return undefined;
  }
}

function isHeading(label: TemplateElement, { averageFontSize }: ReportConversionContext): boolean {
  const size = fontSizeOf(label);
  // With an average size of 10 a label is a heading from 12.5 on, and one of 12 is plain text. A
  // missing size or 0 is never a heading.
  return !!size && size >= headingRatio * averageFontSize;
}

/** A form is plain data: what an item doesn't have isn't there, not even as a name. */
function withoutAbsentFields<T extends object>(item: T): T {
  // Only undefined is dropped; null, false and empty texts are values and stay. It looks at the
  // item's own fields alone, as the items in a group have come through here by themselves.
  return Object.fromEntries(Object.entries(item).filter(([, value]) => value !== undefined)) as T;
}
