import { DataType } from '../../core/entities/data-type';
import { EntityTables } from '../../core/entities/entity-schema';
import { isString } from '../../core/utility/values/type-tests';

/*
 * The log lies on the device in clear text, beside a database that is encrypted. Of data it holds numbers, states, times
 * and ids, which are compared with those at the office, and of any other text how long it is.
 */

/** The JSON text of data as the log may hold them. */
export function describeData(data: unknown): string {
  const describe = (name: string, value: unknown) =>
    !isString(value) || isIdName(name) || isTime(name, value) ? value : lengthOf(value);
  return JSON.stringify(data, describe) ?? '';
}

export function lengthOf(text: string): string {
  return text && `(${text.length} characters)`;
}

/** Of one id or several, by the customs of all who have named fields. */
export function isIdName(name: string): boolean {
  return /(I[dD]s?|_id|GUID|Tag|Nos|ObjectNr|[iI]dent[cC]ode)\d*$|^(Local|SyncContext)$/.test(name);
}

function isTime(name: string, text: string): boolean {
  return /^\d{4}-\d{2}-\d{2}T[\d:.]+(Z|[+-]\d{2}:\d{2})?$/.test(text) && !textNames.has(name);
}

/** What is answered in a report is a text, also when a date was asked for. */
const textNames = new Set(
  Object.values(EntityTables).flatMap(({ fields }) =>
    Object.entries(fields).flatMap(([name, { type }]) => (type === DataType.TString ? [name] : [])),
  ),
);
