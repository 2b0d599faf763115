import type { ExpressionNode, TypedNode } from '../syntax/expression-node';
import type { ExpressionType } from '../types/expression-type';
import { intersect } from '../types/intersection';
import { isExpressionType } from '../types/type-base';
import { TypeConstructors as t } from '../types/type-constructors';
import { ValueTable } from '../types/value-table';

const nothingKnown = new ValueTable();

/** What holds besides when a truth value of the type turns out true, or false. */
export function narrowingsWhen(type: ExpressionType, outcome: boolean): ValueTable {
  const met = intersect(type, outcome ? t.true : t.false);
  return met.kind === 'true' || met.kind === 'false' ? met.narrowings : nothingKnown;
}

export function negateBooleanType(type: ExpressionType): ExpressionType {
  if (type.kind === 'true') return t.narrowingFalse(type.narrowings);
  if (type.kind === 'false') return t.narrowingTrue(type.narrowings);
  return type.kind === 'union' ? t.union(...type.members.map(negateBooleanType)) : t.boolean;
}

/** What holds of the names in both nodes when their values are equal. */
export function equalityNarrowings(node: TypedNode, other: TypedNode | ExpressionType): ValueTable {
  const otherType = isExpressionType(other) ? other : other.type;
  if (compareTypes(node.type, otherType) === 'unequal') return nothingKnown;
  const narrowings = narrowingsFromValueType(node, otherType);
  if (isExpressionType(other)) return narrowings;
  return narrowings.typeIntersection(narrowingsFromValueType(other, node.type));
}

/** What holds of the names in both nodes when their values differ. */
export function inequalityNarrowings(node: TypedNode, other: TypedNode): ValueTable {
  if (compareTypes(node.type, other.type) === 'equal') return nothingKnown;
  return narrowingsFromValueType(node, withoutUnitType(node.type, other.type)).typeIntersection(
    narrowingsFromValueType(other, withoutUnitType(other.type, node.type)),
  );
}

/** What the types alone tell of whether two values are equal. */
export function compareTypes(a: ExpressionType, b: ExpressionType): 'equal' | 'unequal' | 'maybeEqual' {
  if (isUnitType(t.union(a, b))) return 'equal';
  return intersect(a, b).kind === 'never' ? 'unequal' : 'maybeEqual';
}

/** Of a text that may be null and differs from null: the text. */
function withoutUnitType(type: ExpressionType, unit: ExpressionType): ExpressionType {
  if (!isUnitType(unit)) return type;
  const members = type.kind === 'union' ? type.members : [type];
  return t.union(...members.filter(({ kind }) => kind !== unit.kind));
}

/** Whether there is only one value of the type. */
function isUnitType({ kind }: ExpressionType): boolean {
  return kind === 'true' || kind === 'false' || kind === 'null';
}

/** What is known of the names in a node once its value has turned out to be of the type. */
function narrowingsFromValueType(node: TypedNode, type: ExpressionType): ValueTable {
  const met = intersect(node.type, type);
  const narrowings = node.type.is(met) ? nothingKnown : narrowName(node, met);
  if (type.kind !== 'true' && type.kind !== 'false') return narrowings;
  return narrowings.typeIntersection(narrowingsWhen(node.type, type.kind === 'true'));
}

/** Follows "a.b" and "not a" down to the name at their end. */
function narrowName(node: ExpressionNode, type: ExpressionType): ValueTable {
  switch (node.kind) {
    case 'identifier':
      return new ValueTable([[node.name, type]]);
    case 'property':
      return narrowName(node.object, t.object([[node.propertyName, type]]));
    case 'unary':
      return node.operator === 'not' ? narrowName(node.arg, negateBooleanType(type)) : nothingKnown;
    default:
      return nothingKnown;
  }
}
