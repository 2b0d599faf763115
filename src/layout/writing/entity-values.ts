import type { InputElementMessagePayload } from '../messages/layout-message';

/** Entity name to field name to value. */
export type EntityValues = Readonly<Record<string, EntityFields>>;
export type EntityFields = Readonly<Record<string, unknown>>;

/** What inputs have reported, by the records' types; of two for the same field the later one counts. */
export function entityValuesOf(reports: Iterable<InputElementMessagePayload>): EntityValues {
  const values: Record<string, Record<string, unknown>> = {};
  for (const { entity, field, value } of reports) {
    if (entity && field) (values[entity] ??= {})[field] = value;
  }
  return values;
}
