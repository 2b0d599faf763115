import { convertTypedRecord } from '../../core/conversion/convert-typed-record';
import { isSetDate } from '../../core/dates/date-tests';
import { toSentValue } from '../../core/dates/iso-texts';
import { type BaseRequest } from './message-classes';
import { TypeMap } from './record-types';
import { toXmlElements } from './xml-elements';

/** The text that goes to the server. */
export function serializeRequest(request: BaseRequest): string {
  return request.isXML
    ? toXmlElements(convertTypedRecord(TypeMap, request, request.GetFields(), true), request.GetName())
    : JSON.stringify(jsonMembers(request), nullForUnset);
}

/** Only the dates of the message itself become local texts; those inside its records stay UTC. */
function jsonMembers(request: BaseRequest): Record<string, unknown> {
  const values = request as unknown as Readonly<Record<string, unknown>>;
  const names = Object.keys(request.GetFields()).filter((name) => Object.hasOwn(values, name));
  return Object.fromEntries(names.map((name) => [name, toSentValue(values[name])]));
}

/** A date that nobody has set would write itself as a day of 1970. */
function nullForUnset(this: Readonly<Record<string, unknown>>, name: string, written: unknown): unknown {
  return this[name] instanceof Date && !isSetDate(this[name]) ? null : written;
}
