import { evaluate, parse } from 'cel-js';
import type { CompiledExpression } from '../../src/expressions/typed/compiled-expression';
import { compileSource } from '../../src/expressions/typed/compile-source';
import {
  standardFunctionImplementations,
  standardFunctionSignatures,
} from '../../src/expressions/typed/library/standard-functions';
import { TypeConstructors as t } from '../../src/expressions/typed/types/type-constructors';
import { compare } from '../compare';

const record = { quantity: 3, price: 49.5, travel: 20, tax: 19, discount: 5 };

const expression = compileSource({
  source: '(quantity * price + travel) * (1 + tax / 100) - discount',
  valueTypes: Object.keys(record).map((name) => [name, t.number] as const),
  functionSignatures: standardFunctionSignatures,
  resultType: t.number,
}) as CompiledExpression;
const functions = standardFunctionImplementations('en');
// A new map each time, as forms make it: for the same one the last result would come back.
const evaluateOurs = () => expression.evaluate({ values: new Map(Object.entries(record)), functions });

const parsed = parse('(quantity * price + travel) * (1.0 + tax / 100.0) - discount');
if (!parsed.isSuccess) throw new Error(parsed.errors.join('\n'));
const evaluateTheirs = () => evaluate(parsed.cst, record) as number;

if (evaluateOurs() !== evaluateTheirs()) throw new Error('The two results differ.');
compare('A compiled expression of six operators', evaluateOurs, 'cel-js', evaluateTheirs);
