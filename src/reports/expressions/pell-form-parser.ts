import { memoize } from '../../core/utility/functions/memoize';
import { withoutBinaryRest } from '../../core/utility/values/numbers';
import { isPlainObject } from '../../core/utility/values/type-tests';
import type { ExpressionEvaluator, FormEvaluationContext } from '../../expressions/expression-evaluator';
import type { CompiledExpression } from '../../expressions/typed/compiled-expression';
import { compileSource } from '../../expressions/typed/compile-source';
import type { FunctionImplementation } from '../../expressions/typed/evaluation/function-implementation';
import { isErrorValue } from '../../expressions/typed/source/error-value';
import type { ExpressionType } from '../../expressions/typed/types/expression-type';
import { TypeConstructors as t } from '../../expressions/typed/types/type-constructors';
import type { ExpressionValue } from '../../expressions/typed/values/expression-value';
import { type Expression, isExpression, sourceOf } from '../form/expression';
import type { ConstantValues } from './build-constants';
import { formFunctionImplementations, formFunctionSignatures } from './form-functions';
import { reportValueTypes } from './report-constants-template';

/** Beside the constants, what the form holds when the expression is evaluated. */
const valueTypes = [
  ...reportValueTypes,
  ['values', t.any],
  ['childValues', t.any],
  ['value', t.any],
] as const;
const anyList = t.list(t.any);

/**
 * Reads the properties of a form's items: constants, or expressions over the call and what the form holds. One that
 * can't be read or computed gives null; the reader has a default for each property.
 */
export class PellFormParser {
  /** Many items of a form say the same. */
  private readonly compiled = new Map<ExpressionType, Map<Expression, CompiledExpression | null>>();
  private readonly functionsIn = memoize((locale: string) =>
    formFunctionImplementations(locale, new Set(textsIn(this.constants['context']))),
  );

  constructor(
    private readonly constants: ConstantValues,
    /** The locale of the language that the application speaks just now. */
    private readonly currentLocale: () => string,
    /** The sources behind "definitions.name". */
    private readonly definitions: ReadonlyMap<string, string> = new Map(),
  ) {}

  evaluateString(value: unknown, context?: FormEvaluationContext): string | null {
    const result = this.getExpressionEvaluator(value, t.any)?.evaluate(context);
    return ['string', 'number', 'boolean'].includes(typeof result) ? String(result) : null;
  }

  evaluateBoolean(value: unknown, context?: FormEvaluationContext): unknown {
    return this.createBooleanEvaluator(value)?.evaluate(context) ?? null;
  }

  evaluateNumber(value: unknown, context?: FormEvaluationContext): unknown {
    const result = this.createNumberEvaluator(value)?.evaluate(context) ?? null;
    return Number.isNaN(result) ? null : result;
  }

  evaluateList(value: unknown, context?: FormEvaluationContext): unknown {
    return this.getExpressionEvaluator(value, anyList)?.evaluate(context) ?? null;
  }

  /**
   * What hides or locks an item. Fails where it can't be decided, so that whoever asks can tell; without what was typed,
   * which is nothing for a log.
   */
  createCondition(value: unknown): ExpressionEvaluator | undefined {
    const condition = this.getExpressionEvaluator(value, t.any);
    if (!isExpression(value)) return condition;
    return {
      evaluate: (context) => {
        const result = condition ? condition.evaluate(context) : null;
        if (result === null) throw new Error(`The report can't decide "${value}".`);
        return result;
      },
    };
  }

  createStringEvaluator(value: unknown): ExpressionEvaluator | undefined {
    return this.getExpressionEvaluator(value, t.string);
  }

  createBooleanEvaluator(value: unknown): ExpressionEvaluator | undefined {
    return this.getExpressionEvaluator(value, t.boolean);
  }

  createNumberEvaluator(value: unknown): ExpressionEvaluator | undefined {
    return this.getExpressionEvaluator(value, t.number);
  }

  /** Whether a value tells the time and nothing of the call: at each moment it is another one. */
  isMereTime(value: unknown): boolean {
    const texts = isExpression(value) ? this.textsBehind(value) : [];
    const hold = (pattern: RegExp) => texts.some((text) => pattern.test(text));
    return hold(/\bnow\s*\(/) && !hold(/\bcontext\./);
  }

  private getExpressionEvaluator(
    value: unknown,
    resultType: ExpressionType,
  ): ExpressionEvaluator | undefined {
    if (value === null || value === undefined) return undefined;
    if (!isExpression(value)) return { evaluate: () => value, isConstant: true };
    const expression = this.compileExpression(value, resultType);
    if (!expression) return undefined;
    return {
      evaluate: (context = {}) => this.evaluate(expression, context),
      crossFieldReferences: new Set(this.textsBehind(value).flatMap((text) => namesIn(text, fieldNames))),
    };
  }

  /** The text of an expression, and those of all definitions that it includes. */
  private textsBehind(value: Expression): readonly string[] {
    const texts = new Set([sourceOf(value)]);
    // Those that are added on the way come round as well.
    for (const text of texts)
      for (const name of namesIn(text, definitionNames)) texts.add(this.definitions.get(name) ?? '');
    return [...texts];
  }

  private evaluate(expression: CompiledExpression, context: FormEvaluationContext): unknown {
    const result = expression.evaluate({
      values: new Map([
        ...Object.entries(this.constants),
        // Outside of a list there is no entry whose fields could be filled in.
        ['childValues', {}],
        ...(Object.entries(context.entities ?? {}) as [string, ExpressionValue][]),
        ['values', (context.values ?? null) as ExpressionValue],
        ['value', (context.value ?? null) as ExpressionValue],
      ]),
      functions: this.functionsFor(context),
    });
    if (isErrorValue(result)) return null;
    return typeof result === 'number' ? withoutBinaryRest(result) : result;
  }

  private functionsFor({ customFunctions }: FormEvaluationContext) {
    const functions = this.functionsIn(this.currentLocale());
    if (!customFunctions) return functions;
    return new Map([
      ...functions,
      ...(Object.entries(customFunctions) as [string, FunctionImplementation][]),
    ]);
  }

  private compileExpression(value: Expression, resultType: ExpressionType): CompiledExpression | null {
    const known = this.compiled.get(resultType) ?? new Map<Expression, CompiledExpression | null>();
    this.compiled.set(resultType, known);
    let expression = known.get(value);
    if (expression === undefined) known.set(value, (expression = this.compile(value, resultType)));
    return expression;
  }

  /** What doesn't fit the types runs all the same: they are declared, not known. */
  private compile(value: Expression, resultType: ExpressionType): CompiledExpression | null {
    const compiled = compileSource({
      source: sourceOf(value),
      valueTypes,
      functionSignatures: formFunctionSignatures,
      resultType,
      typecheckErrorStrategy: 'warn',
      definitions: this.definitions,
    });
    return isErrorValue(compiled) ? null : compiled;
  }
}

const fieldNames = /values\.([\w$]+)/g;
const definitionNames = /definitions\.([\w$]+)/g;

function textsIn(value: ExpressionValue | undefined): readonly string[] {
  if (typeof value === 'string') return [value];
  return isPlainObject(value) ? Object.values(value as ConstantValues).flatMap(textsIn) : [];
}

function namesIn(text: string, names: RegExp): readonly string[] {
  return Array.from(text.matchAll(names), ([, name]) => name);
}
