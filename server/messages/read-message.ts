/*
 * Turns the body of a message into an instance of its request class, guided by the field table in
 * the message catalogue. The request's isXML flag picks one of two paths: XML elements, whose
 * texts must first be converted, or JSON members, which already have their types. Both paths check
 * names and order before they look up a field, and both end in checkedValue for single values. The
 * place, such as MobileSetCallState/State, grows with each step down so that a FormatError can
 * point at the exact spot.
 */
import { DataType } from '../../src/core/entities/data-type';
import { messageCatalogue, type MessageName } from '../../src/sync/messages/message-catalogue';
import { type MessageFieldDescriptor, type MessageFieldTable } from '../../src/sync/messages/message-fields';
import { TypeMap } from '../../src/sync/messages/record-types';
import { FormatError } from './format-error';
import { isDateTimeText, isRecord, parseJson } from './json-values';
import { parseXml, type XmlElement } from './xml-element';

/** A message as it arrived: numbers and truth values read, dates as the texts they came as. */
export type Message<Name extends MessageName> = InstanceType<(typeof messageCatalogue)[Name]['request']>;

type Values = Record<string, unknown>;

/** Reads a body by the message's field table; whatever the table does not allow is a `FormatError`. */
export function readMessage<Name extends MessageName>(name: Name, body: string): Message<Name> {
  const { request } = messageCatalogue[name];
  const values = request.isXML
    ? readXmlMessage(parseXml(body), name, request.fields)
    : readJsonMessage(parseJson(body, name), name, request.fields);
  // The cast lets the constructor take the plain record that was read; the values in it have been
  // checked against the table by now.
  return new (request as new (values: Values) => unknown)(values) as Message<Name>;
}

function readXmlMessage(root: XmlElement, name: string, fields: MessageFieldTable): Values {
  if (root.name !== name) throw new FormatError(root.name, `expected the element ${name}`);
  return readElements(root, fields, name);
}

/**
 * Text is refused here because these fields are elements of their own. The check has to come
 * before the lookup below: it ensures that each child has a field in the table and that no name
 * occurs twice, which Object.fromEntries would silently reduce to the last one.
 */
function readElements({ children, text }: XmlElement, fields: MessageFieldTable, place: string): Values {
  if (text) throw new FormatError(place, `holds the text "${text}" where elements belong`);
  checkNamesAndOrder(
    children.map(({ name }) => name),
    fields,
    place,
    (at) => !children[at].children.length,
  );
  return Object.fromEntries(
    children.map((child) => [child.name, readElement(child, fields[child.name], `${place}/${child.name}`)]),
  );
}

/**
 * A field without a custom type is a single value, and one with it is a record or, if isArray is
 * set, a list. In a list each item is wrapped in an element named after the type.
 */
function readElement(element: XmlElement, field: MessageFieldDescriptor, place: string): unknown {
  if (!field.customType) return readText(element, field.type, place);
  const type = TypeMap[field.customType];
  if (!field.isArray) return readElements(element, type as MessageFieldTable, place);
  return element.children.map((item, at) => {
    const itemPlace = `${place}/${item.name}[${at + 1}]`;
    if (item.name !== field.customType)
      throw new FormatError(itemPlace, `expected the element ${field.customType}`);
    // Where the type map gives a plain data type and no table, the item becomes a record with one
    // member, named after the type, that holds the value.
    return typeof type === 'object'
      ? readElements(item, type, itemPlace)
      : { [item.name]: readText(item, type, itemPlace) };
  });
}

/** An empty element is a field set without a value; only a text can be empty and still be one. */
function readText({ children, text }: XmlElement, type: DataType, place: string): unknown {
  if (children.length) throw new FormatError(place, 'holds elements where a value belongs');
  if (!text && type !== DataType.TString) return null;
  return checkedValue(fromText(text, type), type, place);
}

/**
 * A text that does not fit its type is returned unchanged, so that checkedValue refuses it and
 * quotes it as it came: "x" for a whole number stays "x". "4.5" does become the number 4.5 and
 * fails only at the test for whole numbers. An exponent needs its sign, the way JavaScript writes
 * numbers, as in 1e-7 or 1e+21.
 */
function fromText(text: string, type: DataType): unknown {
  if (type === DataType.TInt || type === DataType.TFloat)
    return /^-?\d+(\.\d+)?(e[+-]\d+)?$/.test(text) ? Number(text) : text;
  if (type === DataType.TBool) return text === 'true' || (text === 'false' ? false : text);
  return text;
}

/**
 * Unknown names are refused at this top level only; readMembers lets them pass in the records
 * further down.
 */
function readJsonMessage(body: unknown, name: string, fields: MessageFieldTable): Values {
  if (!isRecord(body)) throw new FormatError(name, 'is no record');
  checkNamesAndOrder(Object.keys(body), fields, name);
  return readMembers(body, fields, name);
}

/** Records inside a JSON message come with all the members that the sender's record has. */
function readMembers(record: Values, fields: MessageFieldTable, place: string): Values {
  return Object.fromEntries(
    Object.entries(record).map(([name, value]) => {
      // Object.hasOwn keeps an inherited name such as "constructor" from being taken for a field.
      // Members that the table does not know are kept unchecked.
      const isNamed = Object.hasOwn(fields, name);
      return [name, isNamed ? readMember(value, fields[name], `${place}/${name}`) : value];
    }),
  );
}

/**
 * Null is accepted for a field of whatever type. A custom type always means a list here, so a
 * single record in its place is refused.
 */
function readMember(value: unknown, field: MessageFieldDescriptor, place: string): unknown {
  if (value === null) return null;
  if (!field.customType) return checkedValue(value, field.type, place);
  if (!Array.isArray(value)) throw new FormatError(place, 'is no list');
  return value.map((item, at) => {
    const itemPlace = `${place}[${at + 1}]`;
    if (!isRecord(item)) throw new FormatError(itemPlace, 'is no record');
    return readMembers(item, TypeMap[field.customType] as MessageFieldTable, itemPlace);
  });
}

/**
 * What each data type demands of a value, and the words for it in the complaint. Types without an
 * entry are accepted as they are.
 */
const kinds: Partial<Record<DataType, { name: string; test: (value: unknown) => boolean }>> = {
  [DataType.TString]: { name: 'text', test: (value) => typeof value === 'string' },
  [DataType.TInt]: { name: 'whole number', test: Number.isInteger },
  [DataType.TFloat]: { name: 'number', test: Number.isFinite },
  [DataType.TBool]: { name: 'truth value', test: (value) => typeof value === 'boolean' },
  [DataType.TDateTime]: { name: 'date and time with its offset', test: isDateTimeText },
};

function checkedValue(value: unknown, type: DataType, place: string): unknown {
  const kind = kinds[type];
  if (kind && !kind.test(value)) throw new FormatError(place, `${JSON.stringify(value)} is no ${kind.name}`);
  return value;
}

/**
 * Fields follow the order of their table. Lists come last, and so does the empty element that stands for a
 * record that was not set.
 */
function checkNamesAndOrder(
  names: readonly string[],
  fields: MessageFieldTable,
  place: string,
  isEmpty: (at: number) => boolean = () => false,
): void {
  // Positions must rise strictly, so an equal one means a repeated name. A field that comes late
  // is moved behind all others by adding the table's length: in a table of 5 fields, a list at
  // index 1 gets position 6, after the last ordinary position, 4. Late fields keep the table's
  // order among themselves. Only the XML path passes isEmpty, so in JSON just the lists come late.
  const order = Object.keys(fields);
  let latest = -1;
  names.forEach((name, at) => {
    if (!Object.hasOwn(fields, name))
      throw new FormatError(`${place}/${name}`, 'is no field of this message');
    const field = fields[name];
    const comesLate = field.isArray || (field.customType !== '' && isEmpty(at));
    const position = order.indexOf(name) + (comesLate ? order.length : 0);
    if (position <= latest) throw new FormatError(`${place}/${name}`, 'stands out of order or twice');
    latest = position;
  });
}
