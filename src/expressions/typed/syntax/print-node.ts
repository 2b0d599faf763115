/*
 * Writes an expression tree back as source text. Printing goes down the tree: each operand is
 * printed together with its place beside the operator, and its own precedence then decides whether
 * parentheses go around it. Parts that stand between keywords, brackets or commas are printed
 * without a grouping and stay bare.
 */
import { assertNever, raiseError } from '../support/assertions';
import type { BinaryOperator, ExpressionNode } from './expression-node';
import { formatPrimitive } from './format-primitive';
import { isIdentifier } from './reserved-words';

/** Where a node stands: what binds less than the operator beside it needs parentheses. */
export type Grouping =
  'noGrouping' | { readonly groupAsLeftOf: number } | { readonly groupAsRightOf: number };

/** How tightly each operator binds. */
const precedences: Readonly<Record<BinaryOperator, number>> = {
  or: 1,
  and: 2,
  '==': 3,
  '!=': 3,
  '<': 4,
  '<=': 4,
  '>': 4,
  '>=': 4,
  '+': 5,
  '-': 5,
  '*': 6,
  '/': 6,
  '%': 6,
};
/**
 * Above every binary operator and below property access: "-a.b" negates the property, while the
 * negation of a sum prints as "-(a + b)".
 */
const prefixPrecedence = 7;
const accessPrecedence = 8;
/**
 * For forms that end in an expression with nothing to close it. Being below every operator, they
 * get parentheses as an operand, as in "(if a then b else c) + 1"; without them the "+ 1" would be
 * read as part of the last branch.
 */
const halfOpenPrecedence = 0;

/** The expression as source text, with no more parentheses than it needs. */
export function printNode(node: ExpressionNode, grouping: Grouping = 'noGrouping'): string {
  const text = print(node);
  return needsParentheses(precedenceOf(node), grouping) ? `(${text})` : text;
}

function print(node: ExpressionNode): string {
  switch (node.kind) {
    case 'primitive':
      return formatPrimitive(node.value);
    case 'list':
      return `[${printList(node.items)}]`;
    case 'identifier':
      return node.name;
    case 'include':
      return `definitions.${node.definitionName}`;
    case 'call':
      return `${node.functionName}(${printList(node.args)})`;
    case 'property':
      // After the period the tokenizer reads a name and not a quoted text, so any other property
      // name has no source form and throws.
      if (!isIdentifier(node.propertyName)) raiseError('Non-identifier property names are not supported.');
      return `${printNode(node.object, { groupAsLeftOf: accessPrecedence })}.${node.propertyName}`;
    case 'unary': {
      // An operator that ends in a letter needs the space: "not" and "x" written together would be
      // read as the single name "notx".
      const operator = /\w$/.test(node.operator) ? `${node.operator} ` : node.operator;
      return operator + printNode(node.arg, { groupAsRightOf: prefixPrecedence });
    }
    case 'binary': {
      const precedence = precedences[node.operator];
      const left = printNode(node.left, { groupAsLeftOf: precedence });
      return `${left} ${node.operator} ${printNode(node.right, { groupAsRightOf: precedence })}`;
    }
    case 'conditional':
      return `if ${printNode(node.condition)} then ${printNode(node.ifTrue)} else ${printNode(node.ifFalse)}`;
    case 'binding':
      return `with ${node.constantName} = ${printNode(node.constant)}: ${printNode(node.expression)}`;
    case 'listTransformation':
      return `${node.operator} ${node.parameterName} in ${printNode(node.list)}: ${printNode(node.expression)}`;
    default:
      return assertNever(node);
  }
}

function printList(nodes: readonly ExpressionNode[]): string {
  return nodes.map((node) => printNode(node)).join(', ');
}

function precedenceOf(node: ExpressionNode): number {
  switch (node.kind) {
    case 'primitive':
    case 'list':
    case 'identifier':
      // Above property access, so these never get parentheses.
      return 9;
    case 'property':
    case 'include':
    case 'call':
      return accessPrecedence;
    case 'unary':
      return prefixPrecedence;
    case 'binary':
      return precedences[node.operator];
    default:
      return halfOpenPrecedence;
  }
}

/**
 * Operators of equal precedence group to the left, hence "<" on one side and "<=" on the other.
 * For two subtractions (5 and 5), the left one gives 5 < 5, false, and prints "a - b - c"; the
 * right one gives 5 <= 5, true, and prints "a - (b - c)", which keeps the meaning.
 */
function needsParentheses(precedence: number, grouping: Grouping): boolean {
  if (grouping === 'noGrouping') return false;
  return 'groupAsLeftOf' in grouping
    ? precedence < grouping.groupAsLeftOf
    : precedence <= grouping.groupAsRightOf;
}
