/*
 * Walks a condition tree from left to right and gathers its property nodes, the same objects and
 * with repeats, without looking up a value.
 */
import type {
  ConditionNode,
  ConditionOperand,
  PropertyValueNode,
} from '../../state/oxel/definitions/condition-node';

/** Every property that the evaluation of a condition may read, in the order of reading. */
export function listConditionProperties(node: ConditionNode | ConditionOperand): PropertyValueNode[] {
  if (typeof node !== 'object' || node === null) return [];
  switch (node._type) {
    case 'PROPERTY_VALUE':
      return [node];
    case 'AND':
    case 'OR':
    case 'BINARY':
      return [...listConditionProperties(node.l), ...listConditionProperties(node.r)];
    case 'TRUTHY_CHECK':
    case 'FALSY_CHECK':
      return listConditionProperties(node.v);
    case 'QUANTIFICATION':
      // Properties of the quantified variables are listed too; `quantify` picks out those of its
      // own variable.
      return listConditionProperties(node.exp);
    case 'DATE_CAST':
      return listConditionProperties(node.args);
    // `NOW_FUNC` ends here: it reads the clock, not a property.
    default:
      return [];
  }
}
