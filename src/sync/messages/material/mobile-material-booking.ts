/*
 * Declares the XML request that books a quantity of material from one stock location to another,
 * and the wrapped answer with the number of the booking. A location takes two fields, a type and
 * an id, which belong together.
 */
import { dateTime, float, int, optional, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

export class MobileMaterialBookingRequest extends xmlRequest('MobileMaterialBooking', {
  QVID: int,
  ExtID: text,
  MaterialItemID: text,
  MaterialID: text,
  Quantity: float,
  Price: float,
  Type: int,
  UserID: text,
  CallID: text,
  CallNr: int,
  OrderID: text,
  Stocklocation_from_type: int,
  Stocklocation_from_id: text,
  Stocklocation_to_type: int,
  Stocklocation_to_id: text,
  Timestamp: dateTime,
  USERFIELD1: optional(text),
  USERFIELD2: optional(text),
  USERFIELD3: optional(text),
  USERFIELD4: optional(text),
  USERFIELD5: optional(text),
  BookingCodes: optional(text),
}) {}

export class MobileMaterialBookingResponse extends wrappedAnswer({
  BookingNr: int,
  MobileMaterialBookingResult: int,
}) {}
