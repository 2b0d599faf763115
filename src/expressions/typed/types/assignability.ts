/*
 * Decides whether values of one type may stand where another type is expected, and explains why
 * when they may not. The check walks both types together: unions are split first, then the special
 * types are settled, then objects and lists are compared part by part. No result means a fit. An
 * error from a deeper level becomes the detail of the error around it, so the message leads from
 * the outer types to the part at fault.
 */
import { quoteText } from '../inspection/quote-text';
import { composeMessage } from '../source/compose-message';
import { ErrorValue } from '../source/error-value';
import type { ExpressionType } from './expression-type';
import type { ListType } from './list-type';
import type { ObjectShapeType } from './object-shape-type';
import type { UnionType } from './union-type';

/** Why a value does not fit: the two types and, where that says more, the part at fault. */
export class AssignabilityError extends ErrorValue {
  /**
   * True when the message names a part at fault; a union then passes that message on instead of
   * naming the member alone.
   */
  readonly messageIsSpecific: boolean;

  constructor(target: ExpressionType, source: ExpressionType, detail?: () => string) {
    super(() => {
      const mismatch = `Expected value of type ${target}, got value of type ${source}.`;
      return composeMessage([mismatch], [detail?.()]);
    });
    this.messageIsSpecific = detail !== undefined;
  }
}

/** Nothing when every value of the source type fits the target. */
export function checkAssignable(
  target: ExpressionType,
  source: ExpressionType,
): AssignabilityError | undefined {
  if (target === source) return undefined;
  // The source is split before the target. With "string or null" on both sides, each source member
  // finds its place in the target; split the other way round, no single target member would take
  // the whole source.
  if (source.kind === 'union') return checkEveryMember(target, source);
  if (target.kind === 'union') {
    const fits = target.members.some((member) => !checkAssignable(member, source));
    return fits ? undefined : new AssignabilityError(target, source);
  }
  // The order of these special cases matters: "never" as a target is refused before "any" is let
  // through, so not even "any" fits it, while "never" as a source fits everything.
  if (target.kind === 'unknown' || source.kind === 'never') return undefined;
  if (target.kind === 'never') return new AssignabilityError(target, source);
  if (target.kind === 'any' || source.kind === 'any') return undefined;
  if (target.kind === 'object' && source.kind === 'object') return checkProperties(target, source);
  if (target.kind === 'list' && source.kind === 'list') return checkItems(target, source);
  // Here an unknown source fails, as its kind differs from what is left of the targets. Two types
  // of the same kind fit, and the narrowings of truth values play no part.
  return target.kind === source.kind ? undefined : new AssignabilityError(target, source);
}

function checkEveryMember(target: ExpressionType, source: UnionType): AssignabilityError | undefined {
  const misfits = source.members.flatMap((member) => {
    const error = checkAssignable(target, member);
    return error ? [{ member, error }] : [];
  });
  if (!misfits.length) return undefined;
  // When no member fits, the two full types say enough. When some do, the first misfit is named: a
  // nullable text given for a text yields "Value may be null."
  if (misfits.length === source.members.length) return new AssignabilityError(target, source);
  const [{ member, error }] = misfits;
  return new AssignabilityError(target, source, () =>
    error.messageIsSpecific ? error.message : `Value may be ${member}.`,
  );
}

function checkProperties(target: ObjectShapeType, source: ObjectShapeType): AssignabilityError | undefined {
  // Goes through the target's properties alone, so further properties of the source do no harm.
  for (const [name, type] of target.properties) {
    const given = source.properties.get(name);
    if (!given)
      return new AssignabilityError(target, source, () => `Property ${quoteText(name)} is missing.`);
    const error = checkAssignable(type, given);
    if (!error) continue;
    return new AssignabilityError(
      target,
      source,
      () => `Invalid object property ${quoteText(name)}: ${error.message}`,
    );
  }
  return undefined;
}

function checkItems(target: ListType, source: ListType): AssignabilityError | undefined {
  const error = checkAssignable(target.itemType, source.itemType);
  return (
    error && new AssignabilityError(target, source, () => `Incompatible list item types: ${error.message}`)
  );
}
