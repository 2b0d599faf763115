import { memoizeByIdentity } from '../../../core/utility/functions/memoize-by-identity';
import { add } from '../../../core/utility/values/numbers';
import { isPlainObject } from '../../../core/utility/values/type-tests';
import type { Identifiers } from '../../conditions/condition-context';
import { evaluateCondition } from '../../conditions/evaluate-condition';
import { getIdentifierKey } from '../../conditions/identifier-key';
import { ItemIdentifiers } from '../../conditions/item-identifiers';
import { ownMember } from '../../conditions/own-member';
import { listTemplateProperties } from '../list-template-properties';
import type { EachNode, ExpressionNode, IfNode, ReduceNode, TemplateNode } from '../template-node';
import { applyPipe } from './apply-pipe';
import { calculate } from './calculate';
import { textOfValue } from './text-of-value';

export interface TemplateContext {
  /** By `getIdentifierKey`. */
  readonly identifiers: Identifiers;
  /** Of the reader's numbers, for the conditions of if blocks. */
  readonly locale?: string;
  /** What becomes of a part that fails; without it the whole text does. */
  readonly orElse?: OrElse;
}

/** Gives the result, or the substitute when there is none. */
export type OrElse = <T>(compute: () => T, substitute: T) => T;

/**
 * A condition of an if block may be undecidable, and a currency unknown: that throws, or with `orElse` the condition
 * doesn't hold, and the value stands there as it was before the pipe.
 */
export function renderTemplate(
  nodes: readonly TemplateNode[] | null | undefined,
  context: TemplateContext,
): string {
  let text = '';
  for (const node of nodes ?? []) text += renderNode(node, context);
  return text;
}

function renderNode(node: TemplateNode, context: TemplateContext): string {
  switch (node._type) {
    case 'NON_EXPRESSION':
      return node.value;
    case 'EXPRESSION':
      return renderExpression(node, context);
    case 'EACH':
      return renderEach(node, context);
    case 'REDUCE':
      return textOfValue(reduce(node, context));
    case 'IF':
      return renderIf(node, context);
    case 'ARITHMETIC':
      return textOfValue(calculate(node, context.identifiers));
    default:
      return '';
  }
}

function renderExpression(node: ExpressionNode, { identifiers, orElse = orFail }: TemplateContext): string {
  const value = node.pSubPath
    ? valueInside(identifiers.get(getIdentifierKey(node)), node.pSubPath)
    : identifiers.get(getIdentifierKey(node));
  if (value == null) return '';
  if (!node.pipes.length) return isPlainObject(value) ? JSON.stringify(value) : textOfValue(value);
  return textOfValue(
    node.pipes.reduce<unknown>((piped, pipe) => orElse(() => applyPipe(piped, pipe), piped), value),
  );
}

function valueInside(value: unknown, path: readonly string[]): unknown {
  const reached = path.reduce(ownMember, value);
  return reached instanceof Date ? reached.toISOString() : reached;
}

function renderEach(node: EachNode, context: TemplateContext): string {
  const items = context.identifiers.get(getIdentifierKey(node.entity));
  if (!Array.isArray(items)) return '';
  const bind = itemBinder(node, context);
  let text = '';
  for (const item of items) text += renderTemplate(node.template, { ...context, identifiers: bind(item) });
  return text;
}

function reduce(node: ReduceNode, context: TemplateContext): number {
  const items = context.identifiers.get(getIdentifierKey(node.entity));
  if (!Array.isArray(items)) return node.start;
  const bind = itemBinder(node, context);
  return items.reduce<number>((total, item) => add(total, leadingNumber(node, bind(item))), node.start);
}

/** An item whose text begins with no number, or that has none for a mistake in it, adds nothing. */
function leadingNumber(node: ReduceNode, identifiers: Identifiers): number {
  try {
    const number = parseFloat(renderTemplate(node.template, { identifiers }));
    return Number.isFinite(number) ? number : 0;
  } catch {
    return 0;
  }
}

/**
 * Gives the identifiers with each item in turn, the values of one item taking the place of those before. Records are
 * stored without their empty fields: what an item lacks is null.
 */
function itemBinder(node: EachNode | ReduceNode, context: TemplateContext): (item: unknown) => Identifiers {
  const identifiers = new ItemIdentifiers(context.identifiers);
  const properties = itemProperties(node);
  return (item) => {
    for (const property of properties) {
      const record = property.e == null ? item : ownMember(item, property.e);
      identifiers.set(getIdentifierKey(property), ownMember(record, property.p) ?? null);
    }
    return identifiers;
  };
}

const itemProperties = memoizeByIdentity((node: EachNode | ReduceNode) =>
  listTemplateProperties(node.template).filter(({ l }) => l === node.localVar),
);

function renderIf(node: IfNode, context: TemplateContext): string {
  const { orElse = orFail } = context;
  const branch = [node, ...node.elseIfs].find(({ condition }) =>
    orElse(() => evaluateCondition(condition, context), false),
  );
  return renderTemplate((branch ?? node.fallback)?.template, context);
}

const orFail: OrElse = (compute) => compute();
