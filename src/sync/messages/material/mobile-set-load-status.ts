import { dateTime, int, listOf, optional, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

/** `ActualLocation` is "on_delivery_truck_id" at a depot stop, which `DepotCallNr` names, else "customer". */
export class MobileSetLoadStatusRequest extends xmlRequest('MobileSetLoadStatus', {
  ActualLocation: text,
  DepotCallNr: optional(int),
  Timestamp: dateTime,
  Deliveries: listOf('Delivery'),
}) {}

export class MobileSetLoadStatusResponse extends wrappedAnswer({
  MobileSetLoadStatusResult: int,
}) {}
