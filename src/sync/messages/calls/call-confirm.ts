/*
 * Declares the XML request CallConfirm and the answer to it. The tables given to `xmlRequest` and
 * `plainAnswer` become classes whose instances take over just the values that a table names. The
 * order of the table is the order of the elements on the wire, so moving a line here changes the
 * body that is sent.
 */
import { dateTime, flag, int, optional, text } from '../message-fields';
import { xmlRequest, plainAnswer } from '../message-classes';

/** Confirms an appointment. */
export class CallConfirmRequest extends xmlRequest('CallConfirm', {
  CallID: optional(int),
  CallTag: optional(text),
  SingleEngineer: optional(flag),
  Date: optional(dateTime),
  AppointedDate: optional(dateTime),
  ConfirmTimeWindow: optional(flag),
  TimeslotStart: optional(dateTime),
  TimeslotEnd: optional(dateTime),
  DistrictIDs: optional(text),
  AreaIDs: optional(text),
  IgnoreWarnings: optional(flag),
  AfterCall: optional(int),
  ScheduleBundle: optional(flag),
  SendSMS: optional(flag),
  AvisMinutes: optional(int),
  AvisLateMinutes: optional(int),
  RestrictiveCallConfirmation: optional(flag),
  Priority: optional(int),
  FixedEngineer: optional(int),
  AllowedEngineers: optional(text),
  TimeFrom: optional(dateTime),
  TimeTo: optional(dateTime),
  SequenceGroup: optional(int),
  DateFrom: optional(dateTime),
  DateTo: optional(dateTime),
  SendMail: optional(flag),
  State: optional(int),
  IgnoreSameOriginReSchedulingWarnings: optional(flag),
  EngineerID: int,
  EngineerTag: text,
}) {}

/**
 * The converted answer itself is the payload; with `wrappedAnswer` it would be the member
 * `CallConfirmResponse`. A value that did not come is undefined.
 */
export class CallConfirmResponse extends plainAnswer({
  Arrival: dateTime,
  EngineerID: int,
  EngineerTag: text,
  Info: text,
  Result: int,
}) {}
