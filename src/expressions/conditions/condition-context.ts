/** Values by `getIdentifierKey`; a `Map` is one. */
export type Identifiers = Pick<ReadonlyMap<string, unknown>, 'get' | 'has'>;

/** The values that a condition speaks of; its caller looks them up, the evaluation only reads them. */
export interface ConditionContext {
  readonly identifiers?: Identifiers;
  /** Where dates have become texts: the keys of those that nobody has set. */
  readonly unsetDates?: ReadonlySet<string>;
  /** The records of each entity that a quantification runs over. */
  readonly quantifierSets?: ReadonlyMap<string, unknown>;
  /** The locale in which people write their numbers: what was typed is read as they mean it. */
  readonly locale?: string;
  /** Fails on what can't be compared. Without this such a comparison just doesn't hold. */
  readonly mustDecide?: boolean;
}
