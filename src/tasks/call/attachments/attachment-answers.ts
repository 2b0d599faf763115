import { inject, Injectable } from '@angular/core';
import { AnswerHandler } from '../../../sync/answers/answer-handler';
import { AttachmentService } from '../../../sync/attachments/attachment.service';
import { fieldIn } from '../../../sync/messages/documents/add-attachment';
import type { RequestResponse } from '../../../sync/queue/request-queue-item';

/** A file that the server refuses counts as unsent again. */
@Injectable({ providedIn: 'root' })
export class AttachmentAnswers extends AnswerHandler {
  private readonly files = inject(AttachmentService);

  handle(): void {}

  override giveUp({ request }: RequestResponse): void {
    const callNr = Number(fieldIn(request.body, 'QVID'));
    const name = fieldIn(request.body, 'Name');
    if (callNr && name) void this.files.forgetSent(callNr, name);
  }
}
