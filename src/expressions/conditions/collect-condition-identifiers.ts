import type {
  ConditionNode,
  ConditionOperand,
  PropertyValueNode,
} from '../../state/oxel/definitions/condition-node';
import { asDateText, isUnsetDate } from './condition-dates';

/** Set among the identifiers when the condition depends on the time. */
export const nowIdentifier = 'NOW_FUNC';

/** Looks a value up, or makes a stream of it: the collection stores whatever it is given. */
export type IdentifierReader = (entityName: string, property: string, quantified: boolean) => unknown;

/** The text of an unset date would no longer tell the rest of the condition that it is empty. */
const asTextIfSet = (value: unknown) => (isUnsetDate(value) ? value : asDateText(value));

/** Fills the two maps of a `ConditionContext` with what the evaluation of the condition needs. */
export function collectConditionIdentifiers(
  condition: ConditionNode,
  getValue: IdentifierReader,
  identifiers: Map<string, unknown>,
  quantifierSets: Map<string, unknown>,
): void {
  const variables = new Map<string, string>();
  collect(condition);

  function collect(node: ConditionNode): void {
    switch (node?._type) {
      case 'AND':
      case 'OR':
        collect(node.l);
        collect(node.r);
        break;
      case 'QUANTIFICATION':
        for (const { x, e } of node.vars) variables.set(x, e);
        collect(node.exp);
        break;
      case 'BINARY':
        collectOperand(node.l);
        collectOperand(node.r);
        break;
      case 'TRUTHY_CHECK':
      case 'FALSY_CHECK':
        collectOperand(node.v);
    }
  }

  function collectOperand(operand: ConditionOperand): void {
    if (typeof operand !== 'object' || operand === null) return;
    switch (operand._type) {
      case 'DATE_CAST':
        if (typeof operand.args === 'string') break;
        if (operand.args?._type === 'PROPERTY_VALUE') collectProperty(operand.args, asTextIfSet);
        else collectOperand(operand.args);
        break;
      case 'NOW_FUNC':
        identifiers.set(nowIdentifier, true);
        break;
      case 'PROPERTY_VALUE':
        collectProperty(operand);
    }
  }

  function collectProperty({ e, p }: PropertyValueNode, convert = (value: unknown) => value): void {
    if (e == null) return;
    const quantified = variables.has(e);
    const entityName = variables.get(e) ?? e;
    const value = convert(getValue(entityName, p ?? '', quantified));
    if (quantified) quantifierSets.set(entityName, value);
    else identifiers.set(p ? `${entityName}.${p}` : entityName, value);
  }
}
