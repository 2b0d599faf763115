import { inject, Injectable } from '@angular/core';
import type { EntityRecord } from '../../../core/entities/entity-slice';
import { parseIntOrNull } from '../../../core/utility/values/numbers';
import { AnswerHandler } from '../../../sync/answers/answer-handler';
import { getLocalChangeNr } from '../../../sync/answers/local-change-numbers';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { RecordNumbers } from '../../../sync/data/record-numbers';
import { RequestQueue } from '../../../sync/queue/request-queue';
import type { RequestQueueItem, RequestResponse } from '../../../sync/queue/request-queue-item';

/** Gives an interruption that was entered on this device the server's number, or takes it back. */
@Injectable({ providedIn: 'root' })
export class ShortAbsenceAnswers extends AnswerHandler {
  private readonly entityData = inject(EntityDataService);
  private readonly numbers = inject(RecordNumbers);
  private readonly queue = inject(RequestQueue);

  constructor() {
    super();
    // The technician is told; an entry that the office will never see must not stay in his day.
    this.queue.givenUpRequests.subscribe((answer) => this.deleteLocalShortAbsence(answer));
  }

  handle(answer: RequestResponse): void {
    if (answer.response.success) this.deleteLocalShortAbsence(answer);
  }

  private deleteLocalShortAbsence({ request, response }: RequestResponse): void {
    const localNumber = request.ws === 'Break' && getLocalChangeNr(request.localChanges, 'Interruption');
    if (!localNumber || localNumber > 0) return;
    const NR = response.success && parseIntOrNull(response.response?.['Nr']);
    if (NR) {
      const copy = this.findCopy(localNumber, NR, request);
      this.numbers.give({ entityName: 'Interruption', from: localNumber, to: NR }, copy);
    } else this.entityData.delete('Interruption', [localNumber]);
  }

  /**
   * Where an earlier answer was lost, the office's own copy may be here: it knows the tour and won't come again. What the
   * technician has reported since lies over it.
   */
  private findCopy(localNumber: number, NR: number, request: RequestQueueItem): EntityRecord {
    const copy = this.entityData.getById('Interruption', NR);
    if (!copy || copy.ID !== this.entityData.getById('Interruption', localNumber)?.ID) return {};
    const waiting = this.queue.toArray().filter(({ guid }) => guid !== request.guid);
    const reported = waiting.map(({ localChanges }) => localChanges['Interruption']?.[localNumber]);
    return Object.assign({}, copy, ...reported) as EntityRecord;
  }
}
