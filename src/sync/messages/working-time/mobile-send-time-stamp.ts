import { dateTime, int, optional, recordOf, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

/** `Type` is a `MobileSendTimeStampType`. */
export class MobileSendTimeStampRequest extends xmlRequest('MobileSendTimeStamp', {
  Mandator: int,
  Sender: recordOf('Agent'),
  TimeStamp: dateTime,
  TourDate: dateTime,
  Type: int,
  Shift: int,
  Reason: optional(text),
  TourNr: optional(int),
}) {}

export class MobileSendTimeStampResponse extends wrappedAnswer({
  MobileSendTimeStampResult: int,
}) {}

export enum MobileSendTimeStampType {
  ArbeitsBeginn = 0,
  PausenBeginn = 1,
  PausenEnde = 2,
  StauBeginn = 3,
  StauEnde = 4,
  ArbeitsEnde = 5,
  AllgAbwesenheitBeginn = 6,
  AllgAbwesenheitEnde = 7,
  BereitschaftBeginn = 8,
  BereitschaftEnde = 9,
  Leiharbeiter = 10,
  BereitschaftHeimfahrt = 11,
}
