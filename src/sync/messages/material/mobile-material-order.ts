/*
 * Declares the XML request that orders material between two stock locations, and its wrapped
 * answer. `Quantity` may be a fraction: 1.5 goes out as 1.5.
 */
import { dateTime, float, int, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

export class MobileMaterialOrderRequest extends xmlRequest('MobileMaterialOrder', {
  QVID: int,
  ExtID: text,
  MaterialID: text,
  Quantity: float,
  UserID: text,
  CallID: text,
  Stocklocation_from_type: int,
  Stocklocation_from_id: text,
  Stocklocation_to_type: int,
  Stocklocation_to_id: text,
  Timestamp: dateTime,
  State: int,
}) {}

export class MobileMaterialOrderResponse extends wrappedAnswer({
  OrderNr: int,
  MobileMaterialOrderResult: int,
}) {}
