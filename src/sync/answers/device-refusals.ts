import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, distinctUntilChanged, map } from 'rxjs';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { LoginSubject } from '../authentication/login-subject';
import { RequestQueue } from '../queue/request-queue';
import type { RequestResponse } from '../queue/request-queue-item';

/** Answered synchronisations in a row, one a minute: no proxy on the way says no to each of them. */
const refusalsOfServer = 10;
const settingName = 'refusedSynchronisations';

/** Tells a device that the server has locked from one whose network refuses for a while, also over a restart. */
@Injectable({ providedIn: 'root' })
export class DeviceRefusals {
  private readonly settings = inject(EncryptedSettings);
  private readonly requestQueue = inject(RequestQueue);
  private readonly loginSubject = inject(LoginSubject);

  private readonly inARow = new BehaviorSubject(0);
  /** A failure is told twice. */
  private latest = '';

  /** The present state at once, and then each change. */
  readonly isLocked = this.inARow.pipe(
    map((refusals) => refusals >= refusalsOfServer),
    distinctUntilChanged(),
  );

  async follow(): Promise<void> {
    const stored = this.loginSubject.value && (await this.settings.read<number>(settingName));
    this.inARow.next(stored || 0);
    this.requestQueue.requestResponseStream.subscribe((failure) => this.note(failure));
    this.requestQueue.synchronised.subscribe(() => this.count(0));
    // The logout has emptied the table.
    this.loginSubject.subscribe((isLoggedIn) => !isLoggedIn && this.inARow.next(0));
  }

  private note({ request, response: { httpStatus } }: RequestResponse): void {
    if (request.ws !== 'MobileData' || request.guid === this.latest || httpStatus === 0) return;
    this.latest = request.guid;
    const refusals = this.inARow.value;
    if (httpStatus === 403) this.count(refusals + 1);
    // Only what the server accepts opens a device again that is locked.
    else if (refusals < refusalsOfServer) this.count(0);
  }

  private count(refusals: number): void {
    if (refusals === this.inARow.value) return;
    this.inARow.next(refusals);
    void this.settings.keep(settingName, refusals);
  }
}
