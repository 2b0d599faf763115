/*
 * Checks the types inferred for expressions, including what true and false say about the names
 * involved. The rows compile a source and compare the full description of its type; no expression
 * is evaluated. An outcome without a narrowing matters too: when "x == 'a'" is false, x may still
 * be another text or null.
 */
import type { CompiledExpression } from '../compiled-expression';
import type { TypedNode } from '../syntax/expression-node';
import { compile } from '../typed.fixture';

/** x is a text or null, L a list of such, a an object that holds one, b a truth value. */
it.each([
  ['x == null', '(true narrowing { x: null }) or (false narrowing { x: string })'],
  ["x == 'a'", '(true narrowing { x: string }) or false'],
  ['a.b == null', '(true narrowing { a: { b: null } }) or (false narrowing { a: { b: string } })'],
  ["1 == 'a'", 'false'],
  ['null == null', 'true'],
  ['x != null and b', 'false or (true narrowing { x: string, b: true })'],
  ['x == null or b', 'true or (false narrowing { x: string, b: false })'],
  ['any i in L: i == null', 'true or (false narrowing { L: list of string })'],
  ['every i in L: i != null', '(true narrowing { L: list of string }) or false'],
  ['filter i in L: i != null', 'list of string'],
  ['find i in L: i != null', 'string or null'],
  ['map i in L: fallback(i, 0)', 'list of (string or number)'],
  ["fallback(x, '')", 'string'],
  ['fallback(x, null)', 'string or null'],
  ['with y = x: y != null', 'false or true'],
  ['if b then 1 else x', 'number or string or null'],
  ['if not b then b else false', 'false'],
])('knows of %s: %s', (source, description) => {
  // The casts take for granted that the source compiles and that its node is typed, so a row with
  // an invalid source fails here or at the comparison.
  const { type } = (compile(source) as CompiledExpression).node as TypedNode;
  expect(type.getDescription({ detailLevel: 'fullWithInternals', delimitation: 'plain' })).toBe(description);
});
