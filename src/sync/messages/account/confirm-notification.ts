import { int, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

export class ConfirmNotificationRequest extends xmlRequest('ConfirmNotification', {
  UserId: text,
  Message: text,
}) {}

export class ConfirmNotificationResponse extends wrappedAnswer({
  ConfirmNotificationResult: int,
}) {}
