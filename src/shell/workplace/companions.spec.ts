import { TestBed } from '@angular/core/testing';
import { NEVER, Subscription } from 'rxjs';
import { TaskTrial } from '../../engine/service-tasks/task-trial.fixture';
import { RequestQueue } from '../../sync/queue/request-queue';
import { CallLockService } from '../../tasks/tour/call-lock/call-lock.service';
import { Companions } from './companions';

it('lets each follow the work once, and only until the logout', async () => {
  const useValue = { synchronised: NEVER, givenUpRequests: NEVER, toArray: () => [] };
  new TaskTrial({ provide: RequestQueue, useValue });
  let following = 0;
  vi.spyOn(TestBed.inject(CallLockService), 'init').mockImplementation(() => {
    following++;
    return new Subscription(() => following--);
  });
  const companions = TestBed.inject(Companions);
  // With the application, and with the login.
  await companions.initTimerServices();
  await companions.initTimerServices();
  expect(following).toBe(1);
  await companions.forgetAll();
  expect(following).toBe(0);
});
