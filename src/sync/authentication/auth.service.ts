import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { SyncContext } from '../../core/entities/sync-context';
import { base64EncodeUtf8 } from '../../core/utility/files/base64';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import { DatabaseService } from '../../storage/database.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { MobileLoginRequest } from '../messages/account/mobile-login';
import { serializeRequest } from '../messages/request-body';
import { type QVResponse } from '../transport/qv-response';
import { SoapRequestService } from '../transport/soap-request.service';
import { authorizationFor, type Credential, credentialFrom, noCredential } from './credential';
import { credentialOfRows, rowsOfCredential } from './stored-credential';

export interface LoginArguments {
  readonly resourceId: string;
  /** The password. */
  readonly auth: string;
  readonly url: string | null;
  readonly deviceId?: string;
}

export interface AuthLoginResult {
  readonly success: boolean;
  /** 0 when the server gave no answer. */
  readonly httpStatus: number;
}

/**
 * Keeps the credential. It is a readable form of the password, so it lives only here and in the encrypted
 * table "settings": never in a log line, in the key-value storage or in a problem report.
 */
@Injectable({ providedIn: 'root' })
export class AuthService {
  private readonly appSettings = inject(AppSettingsService);
  private readonly database = inject(DatabaseService);
  private readonly logFile = inject(FileLogService);
  private readonly soapRequest = inject(SoapRequestService);

  private readonly changes = new Subject<void>();
  private credential = noCredential;
  private readonly ready = this.readStoredCredential();

  /** For whoever has handed the headers on: from now on the server wants others. */
  readonly credentialChanges = this.changes.asObservable();

  /** Logs in at the server and keeps what it gives; whatever fails ends without a credential. */
  async login({ resourceId, auth, url, deviceId }: LoginArguments): Promise<AuthLoginResult> {
    if (deviceId) this.appSettings.deviceId = deviceId;
    if (resourceId) this.appSettings.activeResourceId = resourceId;
    if (url) this.appSettings.url = url;
    const serverUrl = this.appSettings.url;
    this.logFile.writeLogMessage(`login as ${resourceId} to ${serverUrl}`);
    const answer = await this.sendMobileLogin(resourceId, auth, serverUrl);
    const credential = credentialFrom(answer.response, this.basicToken(auth), serverUrl, this.credential);
    await this.keep(credential ?? noCredential);
    return { success: credential !== null, httpStatus: isFromServer(answer) ? answer.httpStatus : 0 };
  }

  /** After the server has accepted a new password. A session outlives it. */
  async changePassword({ resourceId, auth }: Pick<LoginArguments, 'resourceId' | 'auth'>): Promise<void> {
    const useSessions = await this.getUseSessions();
    this.appSettings.activeResourceId = resourceId;
    if (!useSessions) await this.keep({ ...this.credential, token: this.basicToken(auth) });
  }

  async resetAuthorization(): Promise<void> {
    await this.keep(noCredential);
  }

  async isAuthorized(): Promise<boolean> {
    await this.ready;
    return this.credential.token !== '';
  }

  async getUseSessions(): Promise<boolean> {
    await this.ready;
    return this.credential.useSessions;
  }

  /** What a request to the address tells of this device and, at the server that knows it, of its user. */
  async getHeaders(requestUrl = this.appSettings.url): Promise<Record<string, string>> {
    await this.ready;
    const authorization = authorizationFor(requestUrl, this.credential);
    return {
      'x-lang': String(this.appSettings.languageNumber),
      'x-UDID': this.appSettings.deviceId,
      'x-KVX-Agent': `${this.appSettings.appName} ${this.appSettings.appVersion}`,
      ...(authorization && { Authorization: authorization }),
    };
  }

  private sendMobileLogin(resourceId: string, password: string, baseUrl: string): Promise<QVResponse> {
    const request = new MobileLoginRequest({ Username: resourceId, Password: password });
    return this.soapRequest.post({ baseUrl, ws: request.GetName() }, serializeRequest(request));
  }

  private basicToken(password: string): string {
    return base64EncodeUtf8(`${this.appSettings.activeResourceId}:${password}`);
  }

  private async keep(credential: Credential): Promise<void> {
    await this.ready;
    this.credential = credential;
    this.changes.next();
    await this.database.upsert('settings', rowsOfCredential(credential), SyncContext.Default);
  }

  /** Without a readable credential the technician logs in again. */
  private async readStoredCredential(): Promise<void> {
    try {
      const rows = await this.database.select('settings', SyncContext.Default);
      this.credential = credentialOfRows(rows, this.appSettings.url);
    } catch (error) {
      this.logFile.writeLogError(error, 'reading the stored login failed');
    }
  }
}

/** A wireless network that wants a login of its own answers every request with its page, as if all were well. */
function isFromServer({ httpStatus, response }: QVResponse): boolean {
  return httpStatus !== 200 || response !== null;
}
