import { dateTime, flag, int, text } from '../message-fields';
import { jsonRequest, plainAnswer } from '../message-classes';

/** Carries only the changed fields of the call `Id`. */
export class MobileUpdateCallRequest extends jsonRequest('MobileUpdateCall', {
  Id: int,
  DurationInMinutes: int,
  TimeFrame1FromDate: dateTime,
  TimeFrame1ToDate: dateTime,
  AppointmentFromDate: dateTime,
  AppointmentToDate: dateTime,
  Comment: text,
  Info: text,
  CustomerPhone: text,
  CustomerMail: text,
}) {}

/** The server also answers with `UpdateCallResult`, which no field table can describe. */
export class MobileUpdateCallResponse extends plainAnswer({
  Success: flag,
  Error: text,
}) {}

/** The members of the undecoded answer: 0 saved, 1 refused with what is wrong, as a whole and by property. */
export interface UpdateCallResult {
  readonly Result?: number;
  readonly Info?: string;
  readonly PropertyErrors?: Readonly<Record<string, readonly string[]>> | null;
}
