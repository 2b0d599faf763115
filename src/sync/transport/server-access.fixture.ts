import { provideHttpClient, withInterceptors, type HttpInterceptorFn } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { type EnvironmentProviders, type Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { DatabaseService } from '../../storage/database.service';
import { FileLogService } from '../../storage/log/file-log.service';
import { AppState } from '../../state/app/app.state';
import { SetActiveResource, SetDeviceId, SetLanguage, SetServerUrl } from '../../state/app/app.actions';

/** What outlives a restart of the application. */
export class Device {
  readonly log: string[] = [];
  readonly settings = new Map<string, unknown>();
  /** Makes the database fail when it is read. */
  isUnreadable = false;

  readonly logFile: Partial<FileLogService> = {
    writeLogMessage: (text) => void this.log.push(text),
    writeLogError: (error, context) => void this.log.push(`${context ?? ''} ${String(error)}`),
  };

  readonly database = {
    select: async () => {
      if (this.isUnreadable) throw new Error('unreadable');
      return [...this.settings.values()];
    },
    upsert: async (_table: string, rows: readonly { id: string; data: string }[]) => {
      for (const { id, data } of rows) this.settings.set(id, JSON.parse(data));
    },
  };
}

/** Starts the part of the application that talks to the server; a second call is a restart. */
export function startOn(
  device: Device,
  interceptors: HttpInterceptorFn[] = [],
  providers: (Provider | EnvironmentProviders)[] = [],
): void {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors(interceptors)),
      provideHttpClientTesting(),
      provideStore([AppState]),
      { provide: FileLogService, useValue: device.logFile },
      { provide: DatabaseService, useValue: device.database },
      ...providers,
    ],
  });
  TestBed.inject(Store).dispatch([
    new SetServerUrl('https://server.example/app'),
    new SetActiveResource('R17'),
    new SetDeviceId('device-1'),
    new SetLanguage('de'),
  ]);
}

/** Waits until the request to the address has passed the interceptors. */
export async function requestTo(url: string): Promise<TestRequest> {
  return vi.waitFor(() => TestBed.inject(HttpTestingController).expectOne(url), { interval: 1 });
}
