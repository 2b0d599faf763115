import { inject, Injectable } from '@angular/core';
import { AnswerHandler } from '../../../sync/answers/answer-handler';
import { AttachmentService } from '../../../sync/attachments/attachment.service';
import type { RequestResponse } from '../../../sync/queue/request-queue-item';

/** A file that the server refuses counts as unsent again. */
@Injectable({ providedIn: 'root' })
export class AttachmentAnswers extends AnswerHandler {
  private readonly files = inject(AttachmentService);

  handle(): void {}

  override giveUp({ request }: RequestResponse): void {
    void this.files.forgetSent(request);
  }
}
