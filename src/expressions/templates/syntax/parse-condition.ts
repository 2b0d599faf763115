/*
 * Turns the tokens of a condition into a tree by recursive descent. `parseCondition` splits at
 * `or`, the level below at `and`, and under these stand groups, negations, quantifications and
 * comparisons; groups and quantifications start over at the top. All levels take tokens from the
 * same reader, and whatever fits nowhere ends in `UnexpectedToken`. The token that closes the
 * condition is left for the caller to expect.
 */
import type {
  BinaryNode,
  ConditionNode,
  DateCastNode,
  NowNode,
  ConditionOperand,
  PropertyValueNode,
  QuantificationNode,
  QuantifiedVariable,
} from '../../../state/oxel/definitions/condition-node';
import { parseName, parseProperty } from './parse-property';
import { type TokenReader, UnexpectedToken } from './token-reader';

/** "Task.Status >= 5 and (Task.Name is empty or !Task.Comment)" */
export function parseCondition(tokens: TokenReader): ConditionNode {
  // "A or B and C" becomes OR(A, AND(B, C)), since each side is read as a whole conjunction; "A or
  // B or C" groups from the left.
  let node = parseConjunction(tokens);
  while (acceptWord(tokens, 'or')) node = { _type: 'OR', l: node, r: parseConjunction(tokens) };
  return node;
}

function parseConjunction(tokens: TokenReader): ConditionNode {
  let node = parseAtom(tokens);
  while (acceptWord(tokens, 'and')) node = { _type: 'AND', l: node, r: parseAtom(tokens) };
  return node;
}

function parseAtom(tokens: TokenReader): ConditionNode {
  if (tokens.accept('(')) return parseGroup(tokens);
  if (tokens.accept('!')) return parseNegation(tokens);
  return tokens.peek() === 'quantifier' ? parseQuantification(tokens) : parseComparison(tokens);
}

function parseGroup(tokens: TokenReader): ConditionNode {
  tokens.skipBlanks();
  const node = parseCondition(tokens);
  tokens.skipBlanks();
  tokens.expect(')');
  return node;
}

function parseNegation(tokens: TokenReader): ConditionNode {
  // `parseAtom` has already taken one `!`, so another one here means "!!A", which asks for a
  // value, while "!A" asks for none. Only a property may follow, not a group.
  const _type = tokens.accept('!') ? 'TRUTHY_CHECK' : 'FALSY_CHECK';
  return { _type, v: parseProperty(tokens) };
}

/** A property that nothing is compared with is asked whether it is empty. */
function parseComparison(tokens: TokenReader): ConditionNode {
  const l = parseOperand(tokens);
  const equality = tokens.acceptPastBlanks('equality');
  if (equality) {
    tokens.skipBlanks();
    // Two characters are kept, so "===" becomes "==" and "!==" becomes "!=".
    const bin = equality.value.slice(0, 2) as BinaryNode['bin'];
    return { _type: 'BINARY', bin, l, r: parseOperand(tokens) };
  }
  // Null has no order: on the left it skips this branch and ends as unexpected, on the right `??`
  // refuses it. Zero and false pass, as they are not null.
  const ordering = l !== null && tokens.acceptPastBlanks('ordering');
  if (ordering) {
    tokens.skipBlanks();
    const bin = ordering.value as BinaryNode['bin'];
    return { _type: 'BINARY', bin, l, r: parseOperand(tokens) ?? unexpected() };
  }
  // A constant, cast or `now()` is no condition by itself; only a property can stand without a
  // comparison.
  return isProperty(l) ? parseEmptyCheck(l, tokens) : unexpected();
}

/** "is empty", "is not empty" or nothing more */
function parseEmptyCheck(v: PropertyValueNode, tokens: TokenReader): ConditionNode {
  if (!tokens.acceptAfterBlanks('is')) return { _type: 'TRUTHY_CHECK', v };
  // Once "is" has been taken there is no way back, so "empty" must follow, with or without "not".
  const _type = tokens.acceptAfterBlanks('not') ? 'TRUTHY_CHECK' : 'FALSY_CHECK';
  return tokens.acceptAfterBlanks('empty') ? { _type, v } : unexpected();
}

/** "exists T = Task, C = Customer: T.CustomerNr == C.Nr" */
function parseQuantification(tokens: TokenReader): QuantificationNode {
  const q = tokens.take().value as QuantificationNode['q'];
  tokens.expect('blanks');
  const vars = [parseVariable(tokens)];
  while (tokens.accept(',')) {
    tokens.skipBlanks();
    vars.push(parseVariable(tokens));
  }
  tokens.skipBlanks();
  tokens.expect(':');
  tokens.skipBlanks();
  // The inner condition reaches as far as it can: in "exists T = Task: A and B" both A and B
  // belong to it. A group around the quantification ends it earlier.
  return { _type: 'QUANTIFICATION', q, vars, exp: parseCondition(tokens) };
}

function parseVariable(tokens: TokenReader): QuantifiedVariable {
  const x = tokens.expect('word').value;
  tokens.skipBlanks();
  tokens.expect('=');
  tokens.skipBlanks();
  return { x, e: parseName(tokens) };
}

function parseOperand(tokens: TokenReader): ConditionOperand {
  switch (tokens.peek()) {
    case 'null':
      tokens.take();
      return null;
    case 'truth':
      return tokens.take().value === 'true';
    case 'integer':
      return Number(tokens.take().value);
    case 'quoted':
      return parseQuoted(tokens);
    case 'now':
      return parseNow(tokens);
    case 'cast':
      return parseCast(tokens);
    default:
      return parseProperty(tokens);
  }
}

/** Backslashes stay in the text, also those before a quote. */
function parseQuoted(tokens: TokenReader): string {
  return tokens.take().value.slice(1, -1);
}

/** "date(Task.DateFrom)", "time(now())" */
function parseCast(tokens: TokenReader): DateCastNode {
  const func = tokens.take().value as DateCastNode['func'];
  tokens.expect('(');
  const args = parseCastArgument(tokens);
  tokens.expect(')');
  return { _type: 'DATE_CAST', func, args };
}

function parseCastArgument(tokens: TokenReader): DateCastNode['args'] {
  // Text, `now` and properties are the only arguments; a number or null fails in `parseProperty`.
  if (tokens.peek() === 'quoted') return parseQuoted(tokens);
  return tokens.peek() === 'now' ? parseNow(tokens) : parseProperty(tokens);
}

/** "now()", "now(-1d2h)": one minus turns all the amounts back. */
function parseNow(tokens: TokenReader): NowNode {
  tokens.take();
  tokens.expect('(');
  if (tokens.accept(')')) return { _type: 'NOW_FUNC', args: null };
  // Each call moves the reader on, so the units must come in this order. "-1d2h" gives -1, 2 and
  // 0, whereas "2h1d" leaves the day unread and fails at the parenthesis.
  const [day, hour, minute] = ['d', 'h', 'm'].map((unit) => parseAmount(tokens, unit));
  tokens.expect(')');
  // The sign moves from the amounts into one flag: -1 and 2 become `subtract` with day 1 and hour
  // 2.
  const subtract = [day, hour, minute].some((amount) => amount < 0);
  return {
    _type: 'NOW_FUNC',
    args: { subtract, day: Math.abs(day), hour: Math.abs(hour), minute: Math.abs(minute) },
  };
}

function parseAmount(tokens: TokenReader, unit: string): number {
  // Both tokens are checked before either is taken, so an amount with a later unit stays for the
  // next call.
  if (tokens.peek() !== 'integer' || tokens.peek(1) !== unit) return 0;
  const amount = Number(tokens.take().value);
  tokens.take();
  return amount;
}

function acceptWord(tokens: TokenReader, word: 'and' | 'or'): boolean {
  if (!tokens.acceptAfterBlanks(word)) return false;
  // The blank is required, so "A and(B)" is refused; taking it also puts the reader on the first
  // token of the next atom.
  tokens.expect('blanks');
  return true;
}

function isProperty(operand: ConditionOperand): operand is PropertyValueNode {
  // `typeof null` is 'object' too, hence the `?.`.
  return typeof operand === 'object' && operand?._type === 'PROPERTY_VALUE';
}

function unexpected(): never {
  throw new UnexpectedToken();
}
