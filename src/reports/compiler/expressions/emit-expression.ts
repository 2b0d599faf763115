import { compileSource } from '../../../expressions/typed/compile-source';
import { standardFunctionSignatures } from '../../../expressions/typed/library/standard-functions';
import { isErrorValue } from '../../../expressions/typed/source/error-value';
import type { ExpressionType } from '../../../expressions/typed/types/expression-type';
import { TypeConstructors as t } from '../../../expressions/typed/types/type-constructors';
import { reportValueTypes } from '../../expressions/report-constants-template';
import { type Expression, isExpression } from '../../form/expression';
import type { ReportConversionContext } from '../context/report-conversion-context';
import { valueTypeOf } from '../context/value-types';
import type { TemplateElement } from '../template/template-element';
import { quoteLiteral } from './quote-literal';

export interface ExpressionScope {
  /** What the expression must give. */
  readonly resultType?: ExpressionType;
  /** The type of the value that the expression belongs to. */
  readonly valueType?: ExpressionType;
  /** The type of the entry around it, inside of a list. */
  readonly childValues?: ExpressionType;
}

/** Writes an expression into the form. One that makes no sense is written too: the designer is told of it. */
export function emitExpression(
  source: string,
  context: ReportConversionContext,
  scope: ExpressionScope = {},
): Expression {
  const { definitions } = context;
  context.checkLater(() => {
    const compiled = compileSource({ source, definitions, ...compileOptions(scope, context) });
    if (!isErrorValue(compiled)) return undefined;
    return {
      severity: 'warning',
      message: `Could not compile expression: ${compiled.message}`,
      metadata: source,
    };
  });
  return `=${source}`;
}

function compileOptions(
  { resultType = t.any, valueType = t.any, childValues }: ExpressionScope,
  { reifiedValues }: ReportConversionContext,
) {
  return {
    valueTypes: [
      ...reportValueTypes,
      ['value', valueType],
      ['values', reifiedValues],
      ...(childValues ? [['childValues', childValues] as const] : []),
    ] as const,
    functionSignatures: standardFunctionSignatures,
    resultType,
  };
}

/** A text that is meant as it stands, also when it begins like an expression. */
export function textConstant(text: string, context: ReportConversionContext): string {
  return isExpression(text) ? emitExpression(quoteLiteral(text), context, { resultType: t.string }) : text;
}

/** What the expressions of an item can read beside the values of the form. */
export function scopeOf(item: TemplateElement, context: ReportConversionContext): ExpressionScope {
  return { valueType: valueTypeOf(item, context), childValues: context.childValuesAround(item) };
}
