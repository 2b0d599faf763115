import { inject, Injectable } from '@angular/core';
import { fromEvent, merge } from 'rxjs';
import { FileLogService } from '../../storage/log/file-log.service';
import { AuthService } from '../authentication/auth.service';
import { RequestQueue } from '../queue/request-queue';

/** Lets the queue go on as soon as the device is online again. */
@Injectable({ providedIn: 'root' })
export class ConnectivityStateService {
  private readonly requestQueue = inject(RequestQueue);
  private readonly auth = inject(AuthService);
  private readonly logFile = inject(FileLogService);

  init(): void {
    merge(fromEvent(window, 'online'), fromEvent(window, 'offline')).subscribe(
      ({ type }) => void this.changeConnectivityState(type),
    );
  }

  private async changeConnectivityState(state: string): Promise<void> {
    this.logFile.writeLogMessage(`connectivity state changed to ${state}`);
    if (state !== 'offline' && (await this.auth.isAuthorized())) this.requestQueue.proceedQueueIfNecessary();
  }
}
