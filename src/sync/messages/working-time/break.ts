import { dateTime, flag, int, optional, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

/** One step in the life of a short absence; `FunctionCode` is a `BreakFunctionCode`. */
export class BreakRequest extends xmlRequest('Break', {
  FunctionCode: int,
  Nr: optional(int),
  ID: optional(text),
  Duration: optional(int),
  Color: optional(text),
  Text: optional(text),
  Begin: optional(dateTime),
  Type: optional(int),
  FMId: optional(int),
  FMExtId: optional(text),
  Country: optional(text),
  ZIP: optional(text),
  City: optional(text),
  District: optional(text),
  Street: optional(text),
  HNr: optional(text),
  x: optional(int),
  y: optional(int),
  Shift: optional(int),
  Timestamp: optional(dateTime),
  IsFreetime: optional(flag),
}) {}

export class BreakResponse extends wrappedAnswer({
  BreakResult: int,
  /** The server's number of a break that was created. */
  Nr: int,
}) {}

export enum BreakFunctionCode {
  Delete = 0,
  Create = 1,
  Update = 2,
  ReportStart = 100,
  ReportEnd = 101,
  ReportEndWithData = 102,
}
