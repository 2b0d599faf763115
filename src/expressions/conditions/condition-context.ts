/** The values that a condition speaks of; its caller looks them up, the evaluation only reads them. */
export interface ConditionContext {
  /** By `getIdentifierKey`. */
  readonly identifiers?: ReadonlyMap<string, unknown>;
  /** The records of each entity that a quantification runs over. */
  readonly quantifierSets?: ReadonlyMap<string, unknown>;
}
