import type { EntityGroup } from '../../core/entities/relations/entity-group';
import { isPlainObject } from '../../core/utility/values/type-tests';
import { collectConditionIdentifiers } from './collect-condition-identifiers';
import { asDateText } from './condition-dates';
import { evaluateCondition } from './evaluate-condition';
import { ownMember } from './own-member';
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';

/** Makes a test of joined rows out of a condition; a row without a record reads null for its properties. */
export function createConditionPredicate(condition: ConditionNode): (row: EntityGroup) => boolean {
  if (!isPlainObject(condition)) throw new Error('Invalid AST.');
  return (row) => {
    const identifiers = new Map<string, unknown>();
    const readValue = (entityName: string, property: string) =>
      ownMember(ownMember(row, entityName), property) ?? null;
    collectConditionIdentifiers(condition, readValue, identifiers, new Map());
    return evaluateCondition(condition, { identifiers, quantifierSets: new Map() });
  };
}

/** Orders rows by the text of a property; rows that lack the record stand last, and first when descending. */
export function compareByEntityProperty(
  entityName: string,
  property: string,
  descending = false,
): (a: EntityGroup, b: EntityGroup) => number {
  const textOf = (row: EntityGroup) => String(asDateText(row[entityName]?.[property]) ?? '');
  const compare = (a: EntityGroup, b: EntityGroup) => {
    if (!a[entityName] || !b[entityName]) return Number(!a[entityName]) - Number(!b[entityName]);
    const [textA, textB] = [textOf(a), textOf(b)];
    if (textA === textB) return 0;
    return textA < textB ? -1 : 1;
  };
  return descending ? (a, b) => -compare(a, b) || 0 : compare;
}
