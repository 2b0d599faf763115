import type { ExpressionType } from '../../../expressions/typed/types/expression-type';
import { TypeConstructors as t } from '../../../expressions/typed/types/type-constructors';
import type { ReportConversionContext } from '../context/report-conversion-context';
import { dataBindings } from './data-bindings';
import { emitExpression, textConstant } from './emit-expression';
import { quoteLiteral } from './quote-literal';

/** "raw" keeps a single value as it is, for inputs; "displayString" makes every value a text. */
type ValueFormat = 'raw' | 'displayString';

const token = /(\{\d+\})/;
const wholeToken = /^\{(\d+)\}$/;

/** A text of the designer with the call's own data in the place of the numbers in braces: "Call {2}". */
export function bindingText(
  text: string | undefined,
  format: ValueFormat,
  context: ReportConversionContext,
  resultType?: ExpressionType,
): string | undefined {
  if (!text) return undefined;
  if (!token.test(text)) return textConstant(text, context);
  const parts = text.split(token).filter((part) => part !== '');
  const sources = parts.flatMap((part) => sourceOfPart(part, context) ?? []);
  if (!sources.length) return undefined;
  const beginsWithData = dataBindings.has(parts[0].match(wholeToken)?.[1] ?? '');
  const isText = format === 'displayString';
  if (isText && beginsWithData && sources.length === 1)
    return emitExpression(`format(${sources[0]})`, context, { resultType: t.string });
  // Whatever is added to a text becomes one.
  const source = [...(beginsWithData && parts.length > 1 ? ["''"] : []), ...sources].join(' + ');
  return emitExpression(source, context, { resultType: resultType ?? (isText ? t.string : t.any) });
}

function sourceOfPart(part: string, context: ReportConversionContext): string | undefined {
  const [, number] = part.match(wholeToken) ?? [];
  if (!number) return quoteLiteral(part);
  const source = dataBindings.get(number);
  if (!source) context.addMessage('warning', 'Invalid or unsupported data binding reference.', part);
  return source ?? undefined;
}
