import { TestBed } from '@angular/core/testing';
import { NEVER, of, Subscription } from 'rxjs';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../platform/dialogs/alert.service';
import { DatabaseService } from '../../storage/database.service';
import { Drafts } from '../../storage/drafts/drafts';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { RequestQueue } from '../../sync/queue/request-queue';
import { CallLockService } from '../../tasks/tour/call-lock/call-lock.service';
import { Companions } from './companions';

const show = vi.fn();
let companions: Companions;

beforeEach(() => {
  const useValue = { synchronised: NEVER, givenUpRequests: NEVER, toArray: () => [] };
  new TaskTrial({ provide: RequestQueue, useValue }, { provide: AlertService, useValue: { show } });
  companions = TestBed.inject(Companions);
});

it('lets each follow the work once, and only until the logout', async () => {
  let following = 0;
  vi.spyOn(TestBed.inject(CallLockService), 'init').mockImplementation(() => {
    following++;
    return new Subscription(() => following--);
  });
  TestBed.inject(LoginSubject).next(true);
  for (const _time of [1, 2]) await companions.initTimerServices();
  expect(following).toBe(1);
  await companions.forgetAll();
  expect(following).toBe(0);
});

it('tells the technician once what was lost while he was away, though the application starts before his login', async () => {
  const about = [['Task', 17]] as const;
  await TestBed.inject(Drafts).keep('leftCalls', [{ name: '17', value: ['Seal'], about }]);
  Object.assign(TestBed.inject(DatabaseService), { appStarted: of(true) });
  await companions.initTimerServices();
  expect(show).not.toHaveBeenCalled();
  TestBed.inject(LoginSubject).next(true);
  await companions.initTimerServices();
  expect(show).toHaveBeenCalledOnce();
});
