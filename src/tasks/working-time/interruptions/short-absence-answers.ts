import { inject, Injectable } from '@angular/core';
import { parseIntOrNull } from '../../../core/utility/values/numbers';
import { FileLogService } from '../../../storage/log/file-log.service';
import { AnswerHandler } from '../../../sync/answers/answer-handler';
import { getLocalChangeNr } from '../../../sync/answers/local-change-numbers';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { RecordNumbers } from '../../../sync/data/record-numbers';
import { RequestQueue } from '../../../sync/queue/request-queue';
import type { RequestResponse } from '../../../sync/queue/request-queue-item';

/** Gives an interruption that was entered on this device the server's number, or takes it back. */
@Injectable({ providedIn: 'root' })
export class ShortAbsenceAnswers extends AnswerHandler {
  private readonly entityData = inject(EntityDataService);
  private readonly numbers = inject(RecordNumbers);
  private readonly logFile = inject(FileLogService);

  constructor() {
    super();
    // The technician is told; an entry that the office will never see must not stay in his day.
    inject(RequestQueue).givenUpRequests.subscribe((answer) => this.deleteLocalShortAbsence(answer));
  }

  handle(answer: RequestResponse): void {
    if (answer.response.success) this.deleteLocalShortAbsence(answer);
  }

  private deleteLocalShortAbsence({ request, response }: RequestResponse): void {
    const localNumber = request.ws === 'Break' && getLocalChangeNr(request.localChanges, 'Interruption');
    if (!localNumber || localNumber > 0) return;
    const interruption = this.entityData.getById('Interruption', localNumber);
    if (!interruption) {
      return this.logFile.writeLogMessage(`Local Absence During the Day with NR[${localNumber}] not found!`);
    }
    const NR = response.success && parseIntOrNull(response.response?.['Nr']);
    // Where an earlier answer was lost, the office's own copy may be here: it knows the tour and won't come again.
    const isHere = NR && this.entityData.getById('Interruption', NR)?.ID === interruption.ID;
    if (NR && !isHere) this.numbers.give({ entityName: 'Interruption', from: localNumber, to: NR });
    else this.entityData.delete('Interruption', [localNumber]);
  }
}
