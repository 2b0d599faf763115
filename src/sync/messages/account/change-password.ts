import { text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

export class ChangePasswordRequest extends xmlRequest('ChangePassword', {
  OldPassword: text,
  NewPassword: text,
}) {}

/** An empty `Error` means that the new password holds. */
export class ChangePasswordResponse extends wrappedAnswer({
  Error: text,
  ChangePasswordResult: text,
}) {}
