/*
 * Builds the tree of an arithmetic template by recursive descent. Sums ask for products, products
 * for factors, and a factor is a number, a property or a parenthesis that starts over with a sum,
 * so the deeper level binds tighter. The functions share one reader, and each leaves it behind
 * what it has read.
 */
import type { ArithmeticOperand, ArithmeticOperator } from '../template-node';
import { parseProperty } from './parse-property';
import type { TokenReader } from './token-reader';

const operators: Readonly<Record<string, ArithmeticOperator>> = {
  '+': 'ADD',
  '-': 'SUBTRACT',
  '*': 'MULTIPLY',
  '/': 'DIVIDE',
};

/** "2 * (Task.Duration + 5)", "Task.Paid || Task.Total - 0" */
export function parseArithmetic(tokens: TokenReader): ArithmeticOperand {
  return parseOperations(tokens, parseFirstSummand(tokens), ['+', '-'], parseProduct);
}

/** Only the first summand may have a default: "Task.A || Task.B". */
function parseFirstSummand(tokens: TokenReader): ArithmeticOperand {
  // Just looked at, because `parseFactor` must take the parenthesis itself.
  if (tokens.peek() === '(') return parseProduct(tokens);
  const l = parseNumeric(tokens);
  if (!tokens.acceptPastBlanks('||')) return parseProductAfter(tokens, l);
  tokens.skipBlanks();
  // No product is continued from here: after a default, `parseArithmetic` accepts only `+` or `-`.
  return { _type: 'ARITHMETIC', op: 'DEFAULT', l, r: parseNumeric(tokens) };
}

function parseProduct(tokens: TokenReader): ArithmeticOperand {
  return parseProductAfter(tokens, parseFactor(tokens));
}

function parseProductAfter(tokens: TokenReader, first: ArithmeticOperand): ArithmeticOperand {
  return parseOperations(tokens, first, ['*', '/'], parseFactor);
}

/** Operations of one rank belong together from the left. */
function parseOperations(
  tokens: TokenReader,
  first: ArithmeticOperand,
  signs: readonly string[],
  parseNext: (tokens: TokenReader) => ArithmeticOperand,
): ArithmeticOperand {
  let node = first;
  for (;;) {
    const sign = tokens.acceptPastBlanks(...signs);
    if (!sign) return node;
    tokens.skipBlanks();
    // The tree so far becomes the left side: "10 - 4 - 3" is (10 - 4) - 3 = 3, not 9.
    node = { _type: 'ARITHMETIC', op: operators[sign.value], l: node, r: parseNext(tokens) };
  }
}

function parseFactor(tokens: TokenReader): ArithmeticOperand {
  if (!tokens.accept('(')) return parseNumeric(tokens);
  tokens.skipBlanks();
  const inner = parseArithmetic(tokens);
  tokens.skipBlanks();
  tokens.expect(')');
  return inner;
}

function parseNumeric(tokens: TokenReader): ArithmeticOperand {
  if (tokens.peek() === 'number') return { _type: 'NUMBER', value: parseDecimal(tokens) };
  if (!tokens.accept('-')) return parseProperty(tokens);
  tokens.skipBlanks();
  // A minus becomes 0 - property within the factor, so "-Task.A * 2" with 4 is (0 - 4) * 2 = -8.
  return {
    _type: 'ARITHMETIC',
    op: 'SUBTRACT',
    l: { _type: 'NUMBER', value: 0 },
    r: parseProperty(tokens),
  };
}

export function parseDecimal(tokens: TokenReader): number {
  const whole = tokens.expect('number').value;
  // Joined as text, so that zeros after the point count: "10" and "05" give 10.05.
  return Number(tokens.accept('.') ? `${whole}.${tokens.expect('number').value}` : whole);
}
