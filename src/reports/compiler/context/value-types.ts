/*
 * Derives the types that expressions see from the items of a template. Items become pairs of id
 * and type in one flat record, and a list leads back to recordTypeOf for the record of its
 * entries, so lists may hold lists.
 */
import type { ExpressionType } from '../../../expressions/typed/types/expression-type';
import { TypeConstructors as t } from '../../../expressions/typed/types/type-constructors';
import { itemsIn, type TemplateElement } from '../template/template-element';
import type { ReportConversionContext } from './report-conversion-context';

export type RecordType = ReturnType<typeof t.object>;

/**
 * The context passes itself while its constructor still runs: these two must work by then, so ids
 * and validators have to be set before the first call.
 */
type KnownItems = Pick<ReportConversionContext, 'isNumeric' | 'normalizedItemIds'>;

/** Items that hold no value. */
const valuelessKinds: ReadonlySet<string> = new Set([
  'group',
  'label',
  'formatlabel',
  'image',
  'divider',
  'material',
  'service',
  'validation',
  'condition',
  'filter',
  'printframe',
  'callreport',
]);

/** The record of what the items hold, groups looked into. */
export function recordTypeOf(items: readonly TemplateElement[], known: KnownItems): RecordType {
  return t.object(valuesIn(items, known));
}

export function valueTypeOf(item: TemplateElement, known: KnownItems): ExpressionType {
  switch (item.$type) {
    case 'field':
      return t.nullable(known.isNumeric(item) ? t.number : t.string);
    case 'check':
      return t.nullable(t.boolean);
    case 'datetime':
    case 'signature':
      return t.nullable(t.string);
    case 'list':
      return t.list(recordTypeOf(itemsIn(item), known));
    default:
      // A combo ends here: it holds a value, but no case above names its type.
      return t.any;
  }
}

function valuesIn(
  items: readonly TemplateElement[],
  known: KnownItems,
): readonly (readonly [string, ExpressionType])[] {
  return items.flatMap((item) => {
    if (item.$type === 'group') return valuesIn(item.children, known);
    if (valuelessKinds.has(item.$type)) return [];
    return [[known.normalizedItemIds.get(item.id!)!, valueTypeOf(item, known)] as const];
  });
}
