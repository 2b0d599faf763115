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

/** The text of a field near the start of a queued request; nobody waits for the parsing of a whole film. */
export function fieldIn(body: string, name: 'QVID' | 'Name'): string {
  const [element = '<missing/>'] = new RegExp(`<${name}>.*?</${name}>`, 's').exec(body) ?? [];
  return new DOMParser().parseFromString(element, 'text/xml').documentElement.textContent;
}
