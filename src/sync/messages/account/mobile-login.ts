import { flag, text } from '../message-fields';
import { jsonRequest, plainAnswer } from '../message-classes';

export class MobileLoginRequest extends jsonRequest('MobileLogin', {
  Username: text,
  Password: text,
}) {}

export class MobileLoginResponse extends plainAnswer({
  authorizewithsessiononly: flag,
  sid: text,
  loginsucceeded: flag,
}) {}
