/*
 * Checks the parser from source text to tree, and the writing of primitives that it has to read
 * back. Precedence is tested by printing trees with explicit parentheses, errors by their message
 * and innermost place, and the rest by the shape of the nodes or by a round trip.
 */
import type { ExpressionError } from '../source/expression-error';
import { SourceRange } from '../source/source-range';
import type { ExpressionNode, PrimitiveNode } from './expression-node';
import { formatPrimitive } from './format-primitive';
import { parseExpression } from './parse-expression';
import { printNode } from './print-node';

/** The tree with parentheses around every operator. */
function grouped(source: string): string {
  // Calls itself for the operands, so the parentheses show how the tree is nested and not how the
  // source was spaced.
  const group = (node: ExpressionNode): string => {
    if (node.kind === 'binary') return `(${group(node.left)} ${node.operator} ${group(node.right)})`;
    if (node.kind === 'unary') return `(${node.operator} ${group(node.arg)})`;
    // Other kinds are left to printNode, so "a.b" stays without parentheses.
    if (node.kind !== 'conditional') return printNode(node);
    return `(if ${group(node.condition)} then ${group(node.ifTrue)} else ${group(node.ifFalse)})`;
  };
  // The cast skips the check for a returned error, so the sources given here have to be valid.
  return group(parseExpression(source) as ExpressionNode);
}

// Operators of equal rank group to the left, and "not" binds tighter than "==". "map" before an
// operator is read as an ordinary name.
it.each([
  ['a - b - c', '((a - b) - c)'],
  ['not a == b', '((not a) == b)'],
  ['-2 * 3', '((- 2) * 3)'],
  ['-a.b', '(- a.b)'],
  ['- -a', '(- (- a))'],
  ['a or b and c < d + e * f', '(a or (b and (c < (d + (e * f)))))'],
  ['if a then 1 else 2 + 3', '(if a then 1 else (2 + 3))'],
  ['map + 1', '(map + 1)'],
])('reads %s as %s', (source, expected) => expect(grouped(source)).toBe(expected));

// Places are line and column from 1, with the end exclusive: at the end of "1 +" the range 1:4-1:4
// is empty. Columns count UTF-16 units, so the emoji takes up two, from 3 to 5.
it.each([
  ['', 'Unexpected end of expression.', '1:1-1:1'],
  ['1 +', 'Unexpected end of expression.', '1:4-1:4'],
  ['with x', "Expected '=', got end of expression.", '1:7-1:7'],
  ['with 1', "Expected identifier, got '1'.", '1:6-1:7'],
  ['a.if', "Expected identifier, got keyword 'if'.", '1:3-1:5'],
  ['1 + if a then 2 else 3', "Unexpected keyword 'if'.", '1:5-1:7'],
  ['a # b', "Unexpected '#'.", '1:3-1:4'],
  ['a\tb', 'Unexpected tab character (U+0009).', '1:2-1:3'],
  ['a 😀', "Unexpected '😀'.", '1:3-1:5'],
  ['1.5.3', "Unexpected '1.5.3'.", '1:1-1:6'],
  ['007', "Unexpected '007'.", '1:1-1:4'],
  ['a \\', 'Syntax error.', '1:3-1:4'],
  ['f(1,)', "Unexpected ')'.", '1:5-1:6'],
  ['a.b(1)', "Unexpected '('.", '1:4-1:5'],
  ["'abc", 'Expected string character or closing quotes, got end of expression.', '1:5-1:5'],
  [`"a\\'"`, 'Expected string character or closing quotes.', '1:3-1:4'],
])('explains what is wrong with %j', (source, message, place) => {
  // Parsing returns the error instead of throwing it; the first range of the stack is the place at
  // fault itself.
  const error = parseExpression(source) as ExpressionError;
  expect([error.message, error.rangeStack[0].inspect()]).toEqual([message, place]);
});

it('gives each node its place in the whole source', () => {
  // "label: " takes 7 characters, so parsing starts at "a"; the offsets still count from the start
  // of the whole text, which puts "+" at 9 and the end at 15.
  const file = new SourceRange('label: a + f(b)', 7);
  const sum = parseExpression(file);
  expect(sum).toMatchObject({ kind: 'binary', range: { start: 7, end: 15 }, operatorRange: { start: 9 } });
});

it('reads "forall" as one list inside the other', () => {
  // The list of y is the name x, which only makes sense when the x level lies outside.
  const outer = parseExpression('forall x = L, y = x: y > 0');
  expect(outer).toMatchObject({
    operator: 'every',
    parameterName: 'x',
    expression: {
      operator: 'every',
      parameterName: 'y',
      list: { name: 'x' },
      expression: { kind: 'binary' },
    },
  });
});

// Covers both kinds of quotes, backslashes, control characters, a lone surrogate beside a proper
// pair, and the empty text.
it.each(['ab', "it's", 'say "it\'s"', 'a\\b', 'tab\t line\n bell\x07 \x85', '\ud800 and 😀', ''])(
  'reads the text %j back as it was written',
  (text) => expect((parseExpression(formatPrimitive(text)) as PrimitiveNode).value).toBe(text),
);

// The exact notation matters here, which a round trip would not show: no exponents, and double
// quotes only where they save escapes.
it.each([
  [1.5, '1.5'],
  [1e21, '1000000000000000000000'],
  [1e-7, '0.0000001'],
  [-0.1, '-0.1'],
  ["it's", `"it's"`],
  ['ab', "'ab'"],
])('writes %j as %s', (value, text) => expect(formatPrimitive(value)).toBe(text));
