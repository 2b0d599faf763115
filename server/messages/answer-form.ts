import { DataType } from '../../src/core/entities/data-type';
import { messageCatalogue, type MessageName } from '../../src/sync/messages/message-catalogue';
import type { MessageFieldDescriptor, MessageFieldTable } from '../../src/sync/messages/message-fields';
import { TypeMap } from '../../src/sync/messages/record-types';
import { withOddDates } from '../odd/odd-dates';
import { wholeRecord } from '../records/whole-record';
import { isRecord } from './json-values';

/** The members of an answer, before it is put into its wrapper. */
export type Payload = Readonly<Record<string, unknown>>;

/** Some messages are answered by the payload itself, the others by a member named after the service. */
export function answerBody(name: MessageName, payload: Payload): Payload {
  return messageCatalogue[name].response.isWrapped ? { [`${name}Response`]: payload } : payload;
}

/** The payload of a message that was done, with every field that it and its records can have. */
export function successPayload(name: MessageName, told: Payload, isOdd = false): Payload {
  const { fields } = messageCatalogue[name].response;
  const results = Object.values(fields).filter(
    ({ name, type }) => name.endsWith('Result') && type === DataType.TInt,
  );
  const done = Object.fromEntries(results.map(({ name }) => [name, 0]));
  return wholePayload({ ...done, ...told }, fields, isOdd);
}

export function refusal(name: MessageName, result: number): Payload {
  const member = messageCatalogue[name].response.isWrapped ? `${name}Result` : 'Result';
  return { ...successPayload(name, {}), Info: '', [member]: result };
}

/** What nobody has filled in is null, as in the records of a synchronisation. */
function wholePayload(payload: Payload, table: MessageFieldTable, isOdd: boolean): Payload {
  const fields = Object.values(table);
  const whole = wholeRecord(payload, fields);
  const nested = fields
    .filter(({ name, customType }) => customType && whole[name] !== null)
    .map((field) => [field.name, wholeRecords(whole[field.name], field, isOdd)]);
  return { ...(isOdd ? withOddDates(whole, fields) : whole), ...Object.fromEntries(nested) };
}

/** One record or several, also in a member named after their type. */
function wholeRecords(value: unknown, field: MessageFieldDescriptor, isOdd: boolean): unknown {
  const table = TypeMap[field.customType];
  if (Array.isArray(value)) return value.map((item) => wholeRecords(item, field, isOdd));
  if (!isRecord(value) || typeof table === 'number') return value;
  const wrapped = value[field.customType];
  return wrapped
    ? { [field.customType]: wholeRecords(wrapped, field, isOdd) }
    : wholePayload(value, table, isOdd);
}
