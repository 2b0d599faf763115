import { inject, Injectable } from '@angular/core';
import { AnswerHandler } from '../../sync/answers/answer-handler';
import { getLocalChangeNrs } from '../../sync/answers/local-change-numbers';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { RequestResponse } from '../../sync/queue/request-queue-item';

/** The server has its own rows once it has taken those of the device. */
@Injectable({ providedIn: 'root' })
export class ReportDataAnswers extends AnswerHandler {
  private readonly entityData = inject(EntityDataService);

  handle({ request, response }: RequestResponse): void {
    const sent = getLocalChangeNrs(request.localChanges, 'ReportData');
    if (response.success && sent.length) this.entityData.delete('ReportData', sent);
  }
}
