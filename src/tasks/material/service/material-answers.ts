import { inject, Injectable } from '@angular/core';
import type { MaterialOrder, MaterialPosting } from '../../../core/entities/entity-types';
import { parseIntOrNull } from '../../../core/utility/values/numbers';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { FileLogService } from '../../../storage/log/file-log.service';
import { AnswerHandler } from '../../../sync/answers/answer-handler';
import { getLocalChangeNrs } from '../../../sync/answers/local-change-numbers';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { RecordNumbers } from '../../../sync/data/record-numbers';
import type { RequestResponse } from '../../../sync/queue/request-queue-item';
import { roundQuantity } from '../records/quantities';
import { bookingRefusals, orderRefusals, reasonFor, type Refusals } from './material-refusals';

type MaterialRecord = MaterialOrder & MaterialPosting;

const kinds = {
  MobileMaterialOrder: { entityName: 'MaterialOrder', numberField: 'OrderNr', refusals: orderRefusals },
  MobileMaterialBooking: {
    entityName: 'MaterialPosting',
    numberField: 'BookingNr',
    refusals: bookingRefusals,
  },
} as const;

/** An order or booking gets the server's number; one that the server didn't take goes, and the technician is told. */
@Injectable({ providedIn: 'root' })
export class MaterialAnswers extends AnswerHandler {
  private readonly entityData = inject(EntityDataService);
  private readonly numbers = inject(RecordNumbers);
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);
  private readonly logFile = inject(FileLogService);

  handle({ request, response }: RequestResponse): void {
    const { entityName, numberField, refusals } = kinds[request.ws as keyof typeof kinds];
    const [nr] = getLocalChangeNrs(request.localChanges, entityName);
    const record = this.entityData.getById(entityName, nr) as MaterialRecord | null;
    if (!response.success) this.tellRefusal(refusals, response.result, record);
    if (!record) return this.logFile.writeLogMessage(`Local ${entityName} with NR[${nr}] not found!`);
    if (nr >= 0) return;
    const serverNr = response.success ? parseIntOrNull(response.response?.[numberField]) : null;
    if (serverNr !== null) {
      this.lowerRemaining(record);
      this.numbers.give({ entityName, from: nr, to: serverNr }, { ID: String(serverNr) });
    } else this.entityData.delete(entityName, [nr]);
  }

  /** Of the order whose material has come with the booking. */
  private lowerRemaining({ OrderNr, Quantity = 0 }: MaterialRecord): void {
    const order = this.entityData.getById('MaterialOrder', OrderNr);
    if (!order) return;
    const Remaining = Math.max(roundQuantity((order.Remaining ?? 0) - Quantity), 0);
    this.entityData.update('MaterialOrder', order.NR, { Remaining });
  }

  /** The record may have gone before its answer came. */
  private tellRefusal(refusals: Refusals, result: number, record: MaterialRecord | null): void {
    const materialNr = record?.MaterialMaster ?? record?.MaterialMasterNr;
    const material = this.entityData.getById('MaterialMaster', materialNr);
    const message = {
      key: refusals.message,
      Material: material?.Name || material?.ID || '',
      Amount: String(record?.Quantity ?? '-'),
      Error: this.localization.translate(reasonFor(refusals, result)),
    };
    // Of two bookings that say the same, both have failed: neither message may stand for the other.
    void this.alerts.show(message, { subHeader: record?.SerialNo || undefined });
  }
}
