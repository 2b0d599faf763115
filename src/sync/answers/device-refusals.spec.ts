import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, Subject } from 'rxjs';
import { EncryptedSettings } from '../../storage/encrypted-settings';
import { LoginSubject } from '../authentication/login-subject';
import { RequestQueue } from '../queue/request-queue';
import { DeviceRefusals } from './device-refusals';

const stored = new Map<string, unknown>();

/** Starts the application, gives the answers to its synchronisations one by one, and tells whether it is locked then. */
async function lockedAfter(...statuses: readonly number[]): Promise<boolean> {
  const failures = new Subject<unknown>();
  const accepted = new Subject<void>();
  const settings = {
    read: async (name: string) => stored.get(name),
    keep: async (name: string, value: unknown) => stored.set(name, value),
  };
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      { provide: EncryptedSettings, useValue: settings },
      { provide: LoginSubject, useValue: new BehaviorSubject(true) },
      { provide: RequestQueue, useValue: { requestResponseStream: failures, synchronised: accepted } },
    ],
  });
  const refusals = TestBed.inject(DeviceRefusals);
  await refusals.follow();
  let isLocked = false;
  refusals.isLocked.subscribe((locked) => (isLocked = locked));
  for (const httpStatus of statuses) {
    if (httpStatus === 200) {
      accepted.next();
      continue;
    }
    const failure = { request: { ws: 'MobileData', guid: crypto.randomUUID() }, response: { httpStatus } };
    // It is told when it arrives and when the run stops on it.
    failures.next(failure);
    failures.next(failure);
  }
  return isLocked;
}

const refused = (times: number) => Array<number>(times).fill(403);

beforeEach(() => stored.clear());

it.each([
  ['ten refusals', refused(10), true],
  ['nine', refused(9), false],
  ['ten with nights without network between them', [...refused(5), 0, 0, ...refused(5)], true],
  ['ten with another answer between them', [...refused(5), 502, ...refused(5)], false],
  ['more refusals and a server out of order', [...refused(12), 502], true],
  ['more refusals and an accepted synchronisation', [...refused(12), 200], false],
])('after %s in a row', async (_, statuses, isLocked) => {
  expect(await lockedAfter(...statuses)).toBe(isLocked);
});

it('goes on counting after a restart', async () => {
  await lockedAfter(...refused(6));
  expect(await lockedAfter(...refused(4))).toBe(true);
  expect(await lockedAfter()).toBe(true);
  expect(await lockedAfter(200)).toBe(false);
  expect(await lockedAfter()).toBe(false);
});
