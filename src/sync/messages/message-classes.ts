/*
 * Makes message classes out of field tables. The four exported functions set one switch each, XML
 * or JSON for a request and wrapped or plain for an answer, and leave the rest to `requestClass`
 * and `responseClass`. These build the table once for each class, and its instances share it. A
 * constructor copies just the values that the table names, so the own members of an instance are
 * its data.
 */
import { fieldTable, type MessageFields, type MessageFieldTable } from './message-fields';
import { type AnswerValues, type RequestValues, type WithoutValue, withoutValue } from './message-values';

/**
 * A message to the server. Its fields are members of their own, one for each field that was set:
 * null stays null, and a field set without a value is a member that holds `undefined`.
 */
export interface BaseRequest<Name extends string = string> {
  readonly isXML: boolean;
  GetFields(): MessageFieldTable;
  /** The name of the web service. */
  GetName(): Name;
}

export interface BaseResponse {
  GetFields(): MessageFieldTable;
}

export interface RequestClass<Name extends string = string, Fields extends MessageFields = MessageFields> {
  new (values?: RequestValues<Fields>): BaseRequest<Name> & RequestMembers<Fields>;
  readonly wsName: Name;
  readonly fields: MessageFieldTable;
  readonly isXML: boolean;
}

export interface ResponseClass<Fields extends MessageFields = MessageFields> {
  /** Takes a converted answer. */
  new (answer: Readonly<Record<string, unknown>>): BaseResponse & AnswerValues<Fields>;
  readonly fields: MessageFieldTable;
  /** The payload comes as the member "{web service}Response"; otherwise the answer itself is the payload. */
  readonly isWrapped: boolean;
}

export function xmlRequest<const Name extends string, const Fields extends MessageFields>(
  wsName: Name,
  fields: Fields,
): RequestClass<Name, Fields> {
  return requestClass(wsName, fields, true);
}

export function jsonRequest<const Name extends string, const Fields extends MessageFields>(
  wsName: Name,
  fields: Fields,
): RequestClass<Name, Fields> {
  return requestClass(wsName, fields, false);
}

export function wrappedAnswer<const Fields extends MessageFields>(fields: Fields): ResponseClass<Fields> {
  return responseClass(fields, true);
}

export function plainAnswer<const Fields extends MessageFields>(fields: Fields): ResponseClass<Fields> {
  return responseClass(fields, false);
}

/**
 * `withoutValue` is taken out of the types because the constructor stores `undefined` in its
 * place.
 */
type RequestMembers<Fields extends MessageFields> = {
  readonly [N in keyof Fields]?: Exclude<RequestValues<Fields>[N], WithoutValue>;
};

function requestClass<Name extends string, Fields extends MessageFields>(
  wsName: Name,
  messageFields: Fields,
  isXML: boolean,
): RequestClass<Name, Fields> {
  const fields = fieldTable(messageFields);
  class Request implements BaseRequest<Name> {
    static readonly wsName = wsName;
    static readonly fields = fields;
    static readonly isXML = isXML;

    constructor(values: RequestValues<Fields> = {}) {
      Object.assign(this, fieldsThatWereSet(fields, values));
    }

    /**
     * A getter lives on the prototype, so it does not turn up among the own members, which are the
     * fields.
     */
    get isXML(): boolean {
      return isXML;
    }

    GetFields(): MessageFieldTable {
      return fields;
    }

    GetName(): Name {
      return wsName;
    }
  }
  return Request as RequestClass<Name, Fields>;
}

function responseClass<Fields extends MessageFields>(
  messageFields: Fields,
  isWrapped: boolean,
): ResponseClass<Fields> {
  const fields = fieldTable(messageFields);
  class Response implements BaseResponse {
    static readonly fields = fields;
    static readonly isWrapped = isWrapped;

    constructor(answer: Readonly<Record<string, unknown>>) {
      // Names that the table lacks are dropped. Unlike in a request, a value of `undefined` stays
      // a member.
      Object.assign(this, ownMembers(fields, answer));
    }

    GetFields(): MessageFieldTable {
      return fields;
    }
  }
  return Response as ResponseClass<Fields>;
}

/**
 * Turns { a: 1, b: undefined, c: withoutValue, d: null } into { a: 1, c: undefined, d: null }, if
 * the table has all four. The filter must run before the map: the other way round, c would be
 * dropped together with b.
 */
function fieldsThatWereSet(fields: MessageFieldTable, values: Readonly<Record<string, unknown>>) {
  return Object.fromEntries(
    Object.entries(ownMembers(fields, values))
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => [name, value === withoutValue ? undefined : value]),
  );
}

/**
 * Walks the table and not the values, so the members come out in table order, whatever order the
 * sender used.
 */
function ownMembers(fields: MessageFieldTable, values: Readonly<Record<string, unknown>>) {
  return Object.fromEntries(
    Object.keys(fields)
      .filter((name) => Object.hasOwn(values, name))
      .map((name) => [name, values[name]]),
  );
}
