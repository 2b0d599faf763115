/*
 * Declares the XML request that reports a call's new state with its sender and time, and the
 * wrapped answer to it.
 */
import { dateTime, flag, int, optional, recordOf, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

/** `CallNr` is the `Nr` of the task, `State` its new status (`EnumTaskStatus`). */
export class MobileSetCallStateRequest extends xmlRequest('MobileSetCallState', {
  Mandator: int,
  Sender: recordOf('Agent'),
  Timestamp: dateTime,
  CallID: text,
  CallNr: int,
  State: int,
  Substate: int,
  Info: text,
  SearchNextCall: flag,
  Duration: int,
  CustomResultText: optional(text),
  AllowRescheduling: optional(flag),
}) {}

/**
 * The number comes inside the member `MobileSetCallStateResponse` of the answer.
 */
export class MobileSetCallStateResponse extends wrappedAnswer({
  MobileSetCallStateResult: int,
}) {}
