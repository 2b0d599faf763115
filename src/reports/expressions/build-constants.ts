/*
 * Walks a nested template of names and returns a plain object of the same shape, where each
 * ReportConstant gives way to a value: the field of its source record, converted if it has a
 * converter, or its own fixed value.
 */
import { isDefined } from '../../core/utility/values/type-tests';
import type { ExpressionValue } from '../../expressions/typed/values/expression-value';
import {
  type ConstantsTemplate,
  ReportConstant,
  type SourceEntity,
  type SourceRecord,
} from './report-constants-template';

export type SourceRecords = Readonly<Record<SourceEntity, object | null>>;

export type ConstantValues = Readonly<Record<string, ExpressionValue>>;

/** Fills the names of the template from the records. What they don't tell is null. */
export function buildPellFormConstants(template: ConstantsTemplate, entities: SourceRecords): ConstantValues {
  return Object.fromEntries(
    Object.entries(template).map(([name, entry]) => [
      name,
      entry instanceof ReportConstant ? valueOf(entry, entities) : buildPellFormConstants(entry, entities),
    ]),
  );
}

function valueOf({ source, value }: ReportConstant, entities: SourceRecords): ExpressionValue {
  if (!source) return value;
  const record = (entities[source.entity] ?? {}) as SourceRecord;
  // A missing record or field ends as null, while 0, false and '' pass unchanged.
  const given = record[source.field] ?? null;
  return source.convert && isDefined(given) ? source.convert(given, record) : given;
}
