import { flag, int, listOf, optional, recordOf, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

/** `QVID` is the `Nr` of the task. */
export class AddAttachmentRequest extends xmlRequest('AddAttachment', {
  QVID: int,
  ExtID: text,
  ExtendedResponse: optional(flag),
  Attachments: listOf('Attachment'),
}) {}

export class AddAttachmentResponse extends wrappedAnswer({
  Files: recordOf('AttachmentFiles'),
  Info: text,
  AddAttachmentResult: int,
}) {}
