/*
 * Turns tokens and finished child nodes into the nodes of the syntax tree. Each builder copies the
 * names and operators out of its tokens, keeps their ranges for later messages, and gives the node
 * a range from its first part to its last. Children have to be built before their parents, because
 * a parent's range is derived from theirs.
 */
import type { SourceRange } from '../source/source-range';
import type {
  BinaryNode,
  BinaryOperator,
  BindingNode,
  CallNode,
  ConditionalNode,
  ExpressionNode,
  IdentifierNode,
  IncludeNode,
  ListNode,
  ListOperator,
  ListTransformationNode,
  PrimitiveNode,
  PrimitiveValue,
  PropertyNode,
  UnaryNode,
  UnaryOperator,
} from './expression-node';
import type { Token } from './tokenize';

/**
 * One name with the list it runs through, such as "x = L" in "forall x = L: x > 0".
 */
interface NamedList {
  readonly name: Token;
  readonly list: ExpressionNode;
}

export function conditional(
  word: Token,
  condition: ExpressionNode,
  ifTrue: ExpressionNode,
  ifFalse: ExpressionNode,
): ConditionalNode {
  // The word opens the form and the else branch closes it, so these two cover all that lies
  // between.
  const range = span(word, ifFalse);
  return { kind: 'conditional', range, ifRange: word.range, condition, ifTrue, ifFalse };
}

export function binding(
  word: Token,
  name: Token,
  constant: ExpressionNode,
  expression: ExpressionNode,
): BindingNode {
  return {
    kind: 'binding',
    range: span(word, expression),
    withRange: word.range,
    constantName: name.text,
    constantNameRange: name.range,
    constant,
    expression,
  };
}

export function listTransformation(
  word: Token,
  operator: ListOperator,
  { name, list }: NamedList,
  expression: ExpressionNode,
): ListTransformationNode {
  return {
    kind: 'listTransformation',
    range: span(word, expression),
    operator,
    operatorRange: word.range,
    parameterName: name.text,
    parameterNameRange: name.range,
    list,
    expression,
  };
}

/** One "every" or "any" inside the other, the first pair outermost: a later list may use the names before it. */
export function quantification(
  word: Token,
  pairs: readonly NamedList[],
  expression: ExpressionNode,
): ExpressionNode {
  // Any word other than "forall" counts as "any", so the caller has to pass one of the quantifier
  // words.
  const operator = word.text === 'forall' ? 'every' : 'any';
  // Folding from the right wraps the last pair first. "forall x = L, y = x: y > 0" gives every y
  // in x around "y > 0", then every x in L around that. All levels share the same word, so their
  // ranges all start there; without pairs the expression comes back as it is.
  return pairs.reduceRight((inner, pair) => listTransformation(word, operator, pair, inner), expression);
}

/**
 * The operator text is cast, not checked: the caller must pass a token that is a binary operator.
 */
export function binary(left: ExpressionNode, operator: Token, right: ExpressionNode): BinaryNode {
  return {
    kind: 'binary',
    range: span(left, right),
    left,
    operator: operator.text as BinaryOperator,
    operatorRange: operator.range,
    right,
  };
}

export function unary(operator: Token, arg: ExpressionNode): UnaryNode {
  return {
    kind: 'unary',
    range: span(operator, arg),
    operator: operator.text as UnaryOperator,
    operatorRange: operator.range,
    arg,
  };
}

export function property(object: ExpressionNode, period: Token, name: Token): PropertyNode {
  return {
    kind: 'property',
    range: span(object, name),
    object,
    periodRange: period.range,
    propertyName: name.text,
    propertyNameRange: name.range,
  };
}

/** Throws what is wrong with the definition: that ends the parse at once. */
export function include(word: Token, period: Token, name: Token): IncludeNode {
  // The lookup gets the range of the whole "definitions.name", not just that of the name.
  const range = span(word, name);
  return {
    kind: 'include',
    range,
    prefixRange: span(word, period),
    definitionName: name.text,
    definitionNameRange: name.range,
    definition: word.context.getDefinition(name.text, range),
  };
}

/**
 * The range ends at the closing parenthesis rather than the last argument, so that "f()" is
 * covered as well.
 */
export function call(name: Token, args: readonly ExpressionNode[], close: Token): CallNode {
  return {
    kind: 'call',
    range: span(name, close),
    functionName: name.text,
    functionNameRange: name.range,
    args,
  };
}

export function identifier({ text, range }: Token): IdentifierNode {
  return { kind: 'identifier', range, name: text };
}

export function list(open: Token, items: readonly ExpressionNode[], close: Token): ListNode {
  return { kind: 'list', range: span(open, close), items };
}

/**
 * The value is passed apart from the tokens, which only mark where the literal opens and closes.
 */
export function text(open: Token, value: string, close: Token): PrimitiveNode {
  return { kind: 'primitive', range: span(open, close), value };
}

/** Numbers, true, false and null are written as in JSON. */
export function jsonLiteral({ text, range }: Token): PrimitiveNode {
  // JSON.parse throws on anything that is not JSON, so the token must already be known to be such
  // a literal.
  return { kind: 'primitive', range, value: JSON.parse(text) as PrimitiveValue };
}

/**
 * Tokens and nodes both have a range, so either can mark an end of a span.
 */
interface Ranged {
  readonly range: SourceRange;
}

/**
 * Both ends must lie in the same source text; otherwise mergeWith returns the first range alone.
 */
function span(first: Ranged, last: Ranged): SourceRange {
  return first.range.mergeWith(last.range);
}
