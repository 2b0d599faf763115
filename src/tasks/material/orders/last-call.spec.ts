import { TestBed } from '@angular/core/testing';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { materialArea } from '../material.area';
import { LastCall } from './last-call';

it('is forgotten at the logout: the next technician has not been there', async () => {
  new TaskTrial();
  const lastCall = TestBed.inject(LastCall);
  lastCall.id = 'C-17';
  const companions = await Promise.all(materialArea.companions!.map((load) => load()));
  for (const companion of companions) await TestBed.inject(companion).forget?.();
  expect(lastCall.id).toBeUndefined();
});
