/*
 * Declares the XML request that sends a signature with its sender, time and call, and the wrapped
 * answer.
 */
import { dateTime, int, recordOf, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

/** `PolyLines` is the stroke text of the signature. */
export class MobileSendSignatureRequest extends xmlRequest('MobileSendSignature', {
  Mandator: int,
  Sender: recordOf('Agent'),
  SentTS: dateTime,
  CallID: text,
  CallNr: int,
  PolyLines: text,
  Type: int,
}) {}

/**
 * `PolyLines` is in this table too, so an answer can hold stroke text.
 */
export class MobileSendSignatureResponse extends wrappedAnswer({
  CallNr: int,
  PolyLines: text,
  MobileSendSignatureResult: int,
}) {}
