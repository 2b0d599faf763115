import { inject, Injectable } from '@angular/core';
import { ToastNotificationService } from '../../../platform/dialogs/toast-notification.service';
import { AnswerHandler } from '../../../sync/answers/answer-handler';
import { AttachmentService } from '../../../sync/attachments/attachment.service';
import { fieldIn } from '../../../sync/messages/documents/add-attachment';
import type { RequestResponse } from '../../../sync/queue/request-queue-item';

/** Only what the server has counts as sent. One that it refuses is offered again. */
@Injectable({ providedIn: 'root' })
export class AttachmentAnswers extends AnswerHandler {
  private readonly files = inject(AttachmentService);
  private readonly toasts = inject(ToastNotificationService);

  handle({ request: { file, body }, response }: RequestResponse): void {
    if (!file || !response.success) return;
    const noted = this.files.noteArrival(file);
    // Forty photos are one piece of news.
    if (!this.files.isAnyWaiting) void noted.then(() => this.tellArrival(body));
  }

  private async tellArrival(body: string): Promise<void> {
    const isAll = !(await this.files.hasUnsentFiles(Number(fieldIn(body, 'QVID'))));
    const one = { key: 'attachment_list_upload_completed_single', FileName: fieldIn(body, 'Name') };
    await this.toasts.showToast(isAll ? 'attachment_list_upload_completed_all' : one);
  }
}
