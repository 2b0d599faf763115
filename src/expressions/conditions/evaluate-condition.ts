import { asMeant } from '../../core/format/typed-number';
import type {
  BinaryNode,
  ConditionNode,
  ConditionOperand,
  PropertyValueNode,
  QuantificationNode,
  QuantifiedVariable,
} from '../../state/oxel/definitions/condition-node';
import type { ConditionContext } from './condition-context';
import { asDateText, isUnsetDate } from './condition-dates';
import { conditionFailure, print } from './condition-failure';
import { getIdentifierKey } from './identifier-key';
import { isFilled } from './is-filled';
import { isInOrder, isOrder } from './is-in-order';
import { ItemIdentifiers } from './item-identifiers';
import { listConditionProperties } from './list-condition-properties';
import { operandOrList, operandValue } from './operand-value';
import { ownMember } from './own-member';
import { PseudoEntity } from './pseudo-entity';

/** What stands in fields, and what they have left behind. */
const typedEntities: readonly unknown[] = [PseudoEntity.Values, PseudoEntity.Output];

/** Throws for a condition that cannot be decided; the message names the node at fault. */
export function evaluateCondition(node: ConditionNode, context: ConditionContext): boolean {
  switch (node?._type) {
    case 'AND':
      return evaluateCondition(node.l, context) && evaluateCondition(node.r, context);
    case 'OR':
      return evaluateCondition(node.l, context) || evaluateCondition(node.r, context);
    case 'BINARY':
      return compare(node, context);
    case 'TRUTHY_CHECK':
      return holdsSomething(node.v, context);
    case 'FALSY_CHECK':
      return !holdsSomething(node.v, context);
    case 'QUANTIFICATION':
      return quantify(node, node.vars, context);
    default:
      throw conditionFailure(`could not interpret node of type [${print((node as ConditionNode)?._type)}].`);
  }
}

function compare(node: BinaryNode, context: ConditionContext): boolean {
  const [left, right] = inOneForm(operandValue(node.l, context), operandValue(node.r, context));
  if (node.bin === '==') return isEqual(node, left, right);
  if (node.bin === '!=') return !isEqual(node, left, right);
  if (!isOrder(node.bin)) throw conditionFailure(`could not interpret operator [${print(node.bin)}].`);
  const isMet = isInOrder(read(left, node.l, context), node.bin, read(right, node.r, context));
  if (isMet === undefined && context.mustDecide)
    throw conditionFailure(`could not compare the values of node [${print(node)}].`);
  return isMet ?? false;
}

/** The present time is a text, and dates are texts for the screens: beside a text a date is one everywhere. */
function inOneForm(left: unknown, right: unknown): [unknown, unknown] {
  if (typeof right === 'string') return [asDateText(left), right];
  return [left, typeof left === 'string' ? asDateText(right) : right];
}

/** What a field for texts holds as a number, if somebody has typed one. A server writes its numbers in one way alone. */
function read(value: unknown, operand: ConditionOperand, { locale }: ConditionContext): unknown {
  const isTyped = typedEntities.includes((operand as PropertyValueNode | null)?.e);
  return isTyped && locale ? asMeant(value, locale) : value;
}

/** A date or a record equals only itself: the same property on both sides. */
function isEqual({ l, r }: BinaryNode, left: unknown, right: unknown): boolean {
  if (left !== right) return false;
  if (typeof left !== 'object' || left === null) return true;
  return getIdentifierKey(l as PropertyValueNode) === getIdentifierKey(r as PropertyValueNode);
}

function holdsSomething(operand: ConditionOperand, context: ConditionContext): boolean {
  const value = operandOrList(operand, context);
  return value !== 0 && isFilled(value) && !isUnsetDate(value) && !wasUnsetDate(operand, context);
}

function wasUnsetDate(operand: ConditionOperand, { unsetDates }: ConditionContext): boolean {
  const isProperty = typeof operand === 'object' && operand?._type === 'PROPERTY_VALUE';
  return isProperty && unsetDates !== undefined && unsetDates.has(getIdentifierKey(operand));
}

/** Variables nest in the order of their list, all under the same quantifier. */
function quantify(
  node: QuantificationNode,
  [variable, ...others]: readonly QuantifiedVariable[],
  context: ConditionContext,
): boolean {
  if (!variable) return evaluateCondition(node.exp, context);
  const items = itemsOf(variable, node, context);
  const fields = listConditionProperties(node.exp).filter(({ l, e }) => l == null && e === variable.x);
  const holds = (item: unknown) => quantify(node, others, bindItem(context, fields, item));
  return node.q === 'forall' ? items.every(holds) : items.some(holds);
}

function itemsOf({ e }: QuantifiedVariable, node: QuantificationNode, context: ConditionContext): unknown[] {
  if (node.q !== 'forall' && node.q !== 'exists') {
    throw conditionFailure(
      `could not interpret quantification node with quantifier [${print((node as QuantificationNode).q)}].`,
    );
  }
  if (!context.quantifierSets) {
    throw conditionFailure(`could not find quantifier sets in context for property node [${print(node)}]`);
  }
  const items = context.quantifierSets.get(e);
  if (Array.isArray(items)) return items;
  throw conditionFailure(
    `quantifier set in context is not given or not an array for entity [${e}] in node [${print(node)}]`,
  );
}

/** Records are stored without their empty fields: what an item lacks is null. */
function bindItem(
  context: ConditionContext,
  fields: readonly PropertyValueNode[],
  item: unknown,
): ConditionContext {
  const identifiers = new ItemIdentifiers(context.identifiers);
  for (const field of fields) identifiers.set(getIdentifierKey(field), ownMember(item, field.p) ?? null);
  return { ...context, identifiers };
}
