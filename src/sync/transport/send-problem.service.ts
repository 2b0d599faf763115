import { inject, Injectable } from '@angular/core';
import { toLocalIsoDay } from '../../core/dates/iso-texts';
import { omitKeys } from '../../core/utility/records/records';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { type QVResponse } from './qv-response';
import { SoapRequestService } from './soap-request.service';

/** They keep the login, and what others have begun on this device, maybe for other servers. */
const privateTables = ['settings', 'drafts'];

export interface ProblemReport {
  readonly pickedDay: Date;
  /** The state of all stores. */
  readonly snapshot: unknown;
  readonly sendCurrentData: boolean;
  readonly logFileContent: string;
  /** The rows of the local tables by table name. */
  readonly data: Readonly<Record<string, readonly unknown[]>>;
}

/** Uploads the log of one day and, when asked, what the device holds right now. */
@Injectable({ providedIn: 'root' })
export class SendProblemService {
  private readonly soapRequest = inject(SoapRequestService);
  private readonly appSettings = inject(AppSettingsService);

  /** True when everything arrived. */
  async sendProblem(report: ProblemReport): Promise<boolean> {
    const day = toLocalIsoDay(report.pickedDay);
    const dataArrived = !report.sendCurrentData || (await this.sendCurrentData(day, report));
    const logAnswer = await this.putLogFile(this.generateLogFileName(day), report.logFileContent);
    return this.uploadSuccessful(logAnswer) && dataArrived;
  }

  generateLogFileName(day: string, withTime = false): string {
    const name = `${day}-${this.appSettings.activeResourceId}-${this.appSettings.deviceId}`;
    return withTime ? `${name}-${this.getTimeStampString()}.json` : `${name}.txt`;
  }

  /** The time of day in UTC: 08-15-30.123. */
  getTimeStampString(): string {
    return new Date().toISOString().slice(11, 23).replaceAll(':', '-');
  }

  putLogFile(fileName: string, body: string): Promise<QVResponse> {
    const path = `/upload/${encodeURIComponent(fileName)}`;
    return this.soapRequest.put({ baseUrl: this.appSettings.url, ws: '', path }, body);
  }

  /** An upload may be answered without any record. */
  uploadSuccessful({ success, httpStatus }: QVResponse): boolean {
    return success || httpStatus === 200 || httpStatus === 201;
  }

  private async sendCurrentData(day: string, { snapshot, data }: ProblemReport): Promise<boolean> {
    const body = JSON.stringify({ _state: snapshot, ...omitKeys(data, privateTables) });
    return this.uploadSuccessful(await this.putLogFile(this.generateLogFileName(day, true), body));
  }
}
