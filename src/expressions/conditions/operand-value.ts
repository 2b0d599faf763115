/*
 * Turns an operand of a condition into the value that comparisons and checks work with. Literals
 * pass through, properties are looked up in the context by their key, and the present time and
 * casts become local date texts. Both entry points share one path; they differ in that
 * `operandValue` refuses lists. What can't be resolved throws a failure that prints the node,
 * whereas an empty value is null.
 */
import { isDateString, isTimeString, isValidDate } from '../../core/dates/date-tests';
import { toLocalIsoDay } from '../../core/dates/iso-texts';
import { readIsoDate } from '../../core/dates/read-iso-date';
import { readDate } from '../../core/dates/server-dates';
import type {
  DateCastNode,
  ConditionOperand,
  PropertyValueNode,
} from '../../state/oxel/definitions/condition-node';
import type { ConditionContext } from './condition-context';
import { movedNow, writeCastDate } from './condition-dates';
import { conditionFailure, print } from './condition-failure';
import { getIdentifierKey } from './identifier-key';

/** Something to compare, which a list is not. */
export function operandValue(operand: ConditionOperand, context: ConditionContext): unknown {
  const value = operandOrList(operand, context);
  if (!Array.isArray(value)) return value;
  // The operand must be a property here, since literals, casts and the present time never give a
  // list.
  const key = getIdentifierKey(operand as PropertyValueNode);
  throw conditionFailure(
    `could not interpret array like value of key "${key}" from context for property node [${print(operand)}].`,
  );
}

export function operandOrList(operand: ConditionOperand, context: ConditionContext): unknown {
  if (operand == null || typeof operand !== 'object') return operand ?? null;
  switch (operand._type) {
    case 'PROPERTY_VALUE':
      return propertyValue(operand, context);
    case 'NOW_FUNC':
      return writeCastDate(movedNow(operand), 'datetime');
    case 'DATE_CAST': {
      const date = dateToCast(operand, context);
      // An unset date stays null, so that checks still see it as empty.
      return date && writeCastDate(date, operand.func);
    }
    default:
      throw unknownOperand(operand);
  }
}

function propertyValue(node: PropertyValueNode, { identifiers }: ConditionContext): unknown {
  if (!identifiers) {
    throw conditionFailure(
      `could not get property value from context for property node [${print(node)}] (empty identifiers context)`,
    );
  }
  const key = getIdentifierKey(node);
  const value = identifiers.get(key);
  // A key that is present with an undefined value is merely empty and reads as null; an absent key
  // is a failure.
  if (value === undefined && !identifiers.has(key)) {
    throw conditionFailure(
      `could not get value of key "${key}" from context for property node [${print(node)}].`,
    );
  }
  return value ?? null;
}

/** Null for a date that is not set. */
function dateToCast(node: DateCastNode, context: ConditionContext): Date | null {
  const { args } = node;
  if (typeof args === 'string') return readDateToCast('string', args, node);
  switch (args?._type) {
    case 'NOW_FUNC':
      return movedNow(args);
    case 'PROPERTY_VALUE':
      return readDateToCast('property', propertyValue(args, context), node);
    default:
      throw unknownOperand(node);
  }
}

function readDateToCast(origin: 'string' | 'property', value: unknown, node: DateCastNode): Date | null {
  // This comes before the test for texts, as an empty text would otherwise fail as an unreadable
  // date.
  if (value === null || value === '') return null;
  if (isValidDate(value)) return value;
  if (typeof value !== 'string') {
    throw conditionFailure(
      `value of property to be cast to ${node.func} is not of type string. It needs to be a date string parsable by new Date() in node [${print(node)}].`,
    );
  }
  const date = readMoment(value);
  if (isValidDate(date)) return date;
  throw conditionFailure(
    `could not cast ${origin} value [${value}] to type ${node.func}, date is NaN in node [${print(node)}].`,
  );
}

/** Fields for times give a mere time of day: it is that of today. */
function readMoment(text: string): Date | null {
  if (isDateString(text)) return readDate(text);
  // On 1 May 2024 "18:30" is read as "2024-05-01T18:30".
  return readIsoDate(isTimeString(text) ? `${toLocalIsoDay(new Date())}T${text}` : text);
}

function unknownOperand(node: unknown): Error {
  return conditionFailure(
    `could not get value from binary expression child node, unknown node: [${print(node)}].`,
  );
}
