import { dateTime, int, optional, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

export class MobileRegisterServiceRequest extends xmlRequest('MobileRegisterService', {
  CallNr: int,
  CallID: text,
  ServiceNr: int,
  ServiceID: text,
  Amount: int,
  Duration: optional(int),
  Start: optional(dateTime),
  End: optional(dateTime),
}) {}

/** `BookingNr` takes the place of the temporary number that the device gave the booking. */
export class MobileRegisterServiceResponse extends wrappedAnswer({
  BookingNr: int,
  MobileRegisterServiceResult: int,
}) {}
