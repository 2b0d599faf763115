/** What an expression of a report form may look at. */
export interface FormEvaluationContext {
  /** The form's values by the ids of their fields. */
  readonly values?: Readonly<Record<string, unknown>> | null;
  /** The value that the expression belongs to. */
  readonly value?: unknown;
  readonly entities?: Readonly<Record<string, unknown>>;
  readonly customFunctions?: Readonly<Record<string, unknown>>;
}

/** A compiled value of a report form: a constant, or an expression that gives null when it fails. */
export interface ExpressionEvaluator {
  evaluate(context?: FormEvaluationContext): unknown;
  readonly isConstant?: true;
  /** The fields of the form that the expression reads. */
  readonly crossFieldReferences?: ReadonlySet<string>;
}
