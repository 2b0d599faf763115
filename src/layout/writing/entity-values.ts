/** Entity name to field name to value. */
export type EntityValues = Readonly<Record<string, EntityFields>>;
export type EntityFields = Readonly<Record<string, unknown>>;
