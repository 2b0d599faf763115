import { inject, Injectable } from '@angular/core';
import type { ReportData, Task } from '../../core/entities/entity-types';
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import type { FormValues } from '../../layout/form/expression-values';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { EntitySelectorContext } from '../../sync/data/resolve-entity-context';
import { MobileSendReportDataRequest } from '../../sync/messages/documents/mobile-send-report-data';
import { MobileSendSignatureRequest } from '../../sync/messages/documents/mobile-send-signature';
import { type AddRequestData, RequestService } from '../../sync/queue/request.service';
import { DeviceSenderService } from '../../sync/resource/device-sender.service';
import type { ConvertedReport } from '../templates/converted-report';
import { presetsIn } from '../templates/report-layout';
import { encodeCustomerReportSignature } from './encode-signature';
import { hasArrived } from './has-arrived';
import { fieldsIn, readReportRows, signaturesIn } from './read-report-rows';
import type { ReportRow } from './report-row';
import { ReportVersions } from './report-versions';
import { writeReportRows } from './write-report-rows';

/** What it takes to read what is stored. */
type FilledReport = Omit<ConvertedReport, 'reportTemplateDataItem'>;

const sendReportData = 'MobileSendReportData';

/**
 * Keeps what was filled in on the device, and hands it to the server. The rows of the device have negative numbers and
 * hide those of the server.
 */
@Injectable({ providedIn: 'root' })
export class ReportDataService {
  private readonly entityData = inject(EntityDataService);
  private readonly requests = inject(RequestService);
  private readonly deviceSender = inject(DeviceSenderService);
  private readonly versions = inject(ReportVersions);

  /** Everything that is stored of a report, in the order in which it was written. */
  getReportData(callNr: number, type: EnumReportType): readonly ReportRecord[] {
    const rows = this.rowsOf(callNr, type);
    const own = rows.filter(({ NR }) => NR < 0);
    return (own.length ? own : rows) as readonly ReportRecord[];
  }

  /** The server may have the report by now, but hasn't brought its own rows yet. */
  isFilledInHere(callNr: number, type: EnumReportType): boolean {
    return this.rowsOf(callNr, type).some(({ NR }) => NR < 0);
  }

  /** Whether the server has the report, or will have it without anybody's doing. */
  isTransmitted(callNr: number, type: EnumReportType): boolean {
    return (
      this.isUnderWay(callNr, type) || this.rowsOf(callNr, type).some((row) => row.NR > 0 || hasArrived(row))
    );
  }

  isUnderWay(callNr: number, type: EnumReportType): boolean {
    return this.requests
      .getRequests()
      .some(
        ({ item: { ws, payload } }) =>
          ws === sendReportData && payload?.CallNr === callNr && payload.ReportType === type,
      );
  }

  /** What is stored for the fields of the report, and what those show by now that follow the call. */
  savedValues(type: EnumReportType, context: EntitySelectorContext, report: ConvertedReport): FormValues {
    const { Nr } = this.callOf(context);
    const rows = this.getReportData(Nr, type);
    return { ...readReportRows(rows, report), ...Object.fromEntries(this.presetsOf(Nr, type, report)) };
  }

  /** Stores what was filled in, in place of what this device has stored before. */
  updateReportData(
    values: FormValues,
    type: EnumReportType,
    context: EntitySelectorContext,
    report: ConvertedReport,
  ): void {
    const call = this.callOf(context);
    const rows = writeReportRows(values, report);
    if (!rows.length) return;
    const earlier = this.getReportData(call.Nr, type).filter(({ NR }) => NR < 0);
    const records = this.toRecords(rows, call, type);
    // In one go: the application may end at any moment.
    if (earlier.length)
      this.entityData.delete(
        'ReportData',
        earlier.map(({ NR }) => NR),
      );
    this.entityData.draftNew('ReportData', records, [['Task', call.Nr]]);
    this.versions.noteSaved({ CallNo: call.Nr, Type: type });
  }

  /** Done when the report and all its signatures are in the queue: they get there together or not at all. */
  async saveAndSendChanges(
    type: EnumReportType,
    context: EntitySelectorContext,
    report: ConvertedReport,
  ): Promise<void> {
    const requests = await this.createRequests(type, context, report);
    if (requests.length) await this.requests.addRequests(requests);
  }

  /**
   * The report and all its signatures; nothing where nobody has filled it in. What the server lacks goes there also when the
   * office has taken the form away meanwhile.
   */
  async createRequests(
    type: EnumReportType,
    context: EntitySelectorContext,
    report: FilledReport,
  ): Promise<readonly AddRequestData[]> {
    const call = this.entityData.getActive(context, 'Task');
    const Sender = await this.deviceSender.getDeviceSender(context.parentGuid ?? '');
    if (call) this.storePresets(call.Nr, type, report);
    const rows = call ? this.getReportData(call.Nr, type) : [];
    const ownRows = rows.filter(({ NR }) => NR < 0);
    const isLacking = ownRows.some((row) => !hasArrived(row));
    if (!call || !rows.length || !(report.pellForm || isLacking)) return [];
    if (!Sender) throw new Error('SendReportData: engineer not found');
    const about = { Mandator: 0, Sender, SentTS: new Date(), CallID: call.Id, CallNr: call.Nr };
    const payload = { CallNr: call.Nr, ReportType: type };
    const data: AddRequestData = {
      request: new MobileSendReportDataRequest({ ...about, ReportType: type, ReportData: rows.map(toItem) }),
      localChanges: { ReportData: Object.fromEntries(ownRows.map(({ NR }) => [NR, {}])) },
      payload,
    };
    const isForCustomer = type === EnumReportType.enumreporttype_customer_report;
    const signatures = (isForCustomer ? signaturesIn(rows, report) : []).map(
      ({ id, value }): AddRequestData => ({
        request: new MobileSendSignatureRequest({
          ...about,
          PolyLines: encodeCustomerReportSignature(value),
          Type: 0,
        }),
        payload: { ...payload, SignatureId: id },
      }),
    );
    return [data, ...signatures];
  }

  /** The device shows what the office gets. */
  private storePresets(callNr: number, type: EnumReportType, report: FilledReport): void {
    const presets = this.presetsOf(callNr, type, report);
    for (const { row, item } of fieldsIn(this.getReportData(callNr, type), report)) {
      const Value = presets.get(item.id) ?? row.Value;
      if (Value !== row.Value) this.entityData.update('ReportData', row.NR, { Value });
    }
  }

  /** None any more once somebody has signed the report or the server has it. */
  private presetsOf(callNr: number, type: EnumReportType, report: FilledReport): ReadonlyMap<string, string> {
    const isSigned = signaturesIn(this.getReportData(callNr, type), report).length > 0;
    return isSigned || this.isTransmitted(callNr, type) ? new Map() : presetsIn(report.layout);
  }

  private rowsOf(callNr: number, type: EnumReportType): readonly ReportData[] {
    return this.entityData
      .getAllEntityItems('ReportData')
      .filter(({ CallNo, Type }) => CallNo === callNr && Type === type);
  }

  private toRecords(rows: readonly ReportRow[], { Nr }: Task, Type: EnumReportType): readonly ReportData[] {
    const Modified = new Date();
    const numbers = this.entityData.nextTemporaryIds('ReportData', rows.length);
    return rows.map((row, at) => ({ NR: numbers[at], CallNo: Nr, Type, ...row, Modified }));
  }

  private callOf(context: EntitySelectorContext): Task {
    const call = this.entityData.getActive(context, 'Task');
    if (!call) throw new Error('SendReportData: active call not found');
    return call;
  }
}

type ReportRecord = ReportData & ReportRow;

function toItem({ ReportIndex, ParentIndex, Name, Value }: ReportRecord) {
  return { ReportIndex, ParentIndex, Name, Value };
}
