/*
 * Declares the XML request for a stored file by `QVID`, `ExtID` and `Filename`, answered with
 * `AttachmentCall` records.
 */
import { int, listOf, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

export class GetAttachmentRequest extends xmlRequest('GetAttachment', {
  QVID: int,
  ExtID: text,
  Filename: text,
}) {}

export class GetAttachmentResponse extends wrappedAnswer({
  GetAttachmentResult: listOf('AttachmentCall'),
}) {}
