import { inject, Injectable } from '@angular/core';
import type { MaterialOrder, MaterialPosting } from '../../../core/entities/entity-types';
import { parseIntOrNull } from '../../../core/utility/values/numbers';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { FileLogService } from '../../../storage/log/file-log.service';
import { Drafts } from '../../../storage/drafts/drafts';
import { AnswerHandler } from '../../../sync/answers/answer-handler';
import { getLocalChangeNrs } from '../../../sync/answers/local-change-numbers';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { RecordNumbers } from '../../../sync/data/record-numbers';
import type { RequestResponse } from '../../../sync/queue/request-queue-item';
import { isAnswered, type QVResponse } from '../../../sync/transport/qv-response';
import { roundQuantity, sumOf } from '../records/quantities';
import { isLeavingVan, VanStock } from '../records/van-stock';
import { bookingRefusals, orderRefusals, reasonFor, type Refusals } from './material-refusals';

type MaterialRecord = MaterialOrder & MaterialPosting;

const kinds = {
  MobileMaterialOrder: {
    entityName: 'MaterialOrder',
    numberField: 'OrderNr',
    refusals: orderRefusals,
    content: ['MaterialMasterNr', 'Quantity', 'TaskID'],
  },
  MobileMaterialBooking: {
    entityName: 'MaterialPosting',
    numberField: 'BookingNr',
    refusals: bookingRefusals,
    content: ['MaterialMaster', 'Quantity', 'TaskNr', 'OrderNr', 'SerialNo'],
  },
} as const;

type Kind = (typeof kinds)[keyof typeof kinds];

/** The numbers that the server has given, by the types of the records. */
const kindOfNumbers = 'materialNumbers';

/** Milliseconds by which the clocks of server and phone may differ. */
const clockDifference = 5 * 60_000;

/** An order or booking gets the server's number; one that the server didn't take goes, and the technician is told. */
@Injectable({ providedIn: 'root' })
export class MaterialAnswers extends AnswerHandler {
  private readonly entityData = inject(EntityDataService);
  private readonly numbers = inject(RecordNumbers);
  private readonly drafts = inject(Drafts);
  private readonly van = inject(VanStock);
  private readonly alerts = inject(AlertService);
  private readonly localization = inject(LocalizationService);
  private readonly logFile = inject(FileLogService);

  handle({ request, response }: RequestResponse): void {
    const kind = kinds[request.ws as keyof typeof kinds];
    const { entityName } = kind;
    const [nr] = getLocalChangeNrs(request.localChanges, entityName);
    const record = this.entityData.getById(entityName, nr) as MaterialRecord | null;
    const serverNr = record && this.findServerNr(kind, record, response);
    if (!response.success && serverNr === null) this.tellRefusal(kind.refusals, response.result, record);
    if (!record) return this.logFile.writeLogMessage(`Local ${entityName} with NR[${nr}] not found!`);
    if (nr >= 0) return;
    if (serverNr === null) return void this.entityData.delete(entityName, [nr]);
    // What a synchronisation has brought counts there already.
    if (response.success && entityName === 'MaterialPosting') this.followBooking(record);
    this.noteGiven(entityName, serverNr);
    this.numbers.give({ entityName, from: nr, to: serverNr }, { ID: String(serverNr) });
  }

  /** Where only the answer was lost, a synchronisation has brought the record that the server made. */
  private findServerNr(kind: Kind, record: MaterialRecord, response: QVResponse): number | null {
    if (response.success) return parseIntOrNull(response.response?.[kind.numberField]);
    return isAnswered(response) ? null : (this.findMade(kind, record)?.NR ?? null);
  }

  private findMade({ entityName, content }: Kind, record: MaterialRecord): MaterialRecord | undefined {
    const earliest = Number(record.ModifDate) - clockDifference;
    const records = Object.values(this.entityData.getEntitiesMap(entityName)) as MaterialRecord[];
    const given = this.givenNumbers(entityName);
    return records.find(
      (made) =>
        made.NR > 0 &&
        Number(made.ModifDate) >= earliest &&
        !given.includes(made.NR) &&
        content.every((field) => (made[field] || '') === (record[field] || '')),
    );
  }

  /** Two that say the same are two, also after a restart: no record of the server stands for both. */
  private noteGiven(entityName: Kind['entityName'], nr: number): void {
    const known = this.givenNumbers(entityName).filter((given) => this.entityData.getById(entityName, given));
    void this.drafts.keep(kindOfNumbers, [{ name: entityName, value: [...known, nr] }]);
  }

  private givenNumbers(entityName: Kind['entityName']): readonly number[] {
    return this.drafts.find(kindOfNumbers, entityName) ?? [];
  }

  /** What the next synchronisation will bring: what is left on the van, and of the order whose material has come. */
  private followBooking(record: MaterialPosting): void {
    const { MaterialMaster, OrderNr, Quantity = 0 } = record;
    const stock = isLeavingVan(record) && this.van.find(MaterialMaster);
    if (stock)
      this.entityData.update('MaterialStock', stock.NR, { Quantity: sumOf([stock.Quantity, -Quantity]) });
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
