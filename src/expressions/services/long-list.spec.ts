/*
 * Shows 30 rows of tasks, each with three texts and two conditions, then changes the status of one
 * task and counts the work this causes. A spy counts how often a text is filled, and a getter
 * inside the condition nodes counts how often a condition is decided. Both counters are cleared
 * just before the update, so the first showing of the rows isn't counted.
 */
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { CreateOrReplace, Update } from '../../state/entities/entities.actions';
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import { DynamicConditionService } from './dynamic-condition.service';
import { InterpolationService } from './interpolation.service';
import { setUpRecords } from './services.fixture';

const rowNumbers = Array.from({ length: 30 }, (_, at) => at + 1);
const texts = ['{{ Task.Name }}', '{{ Task.City }}', '{{ Task.Name }}: {{ Task.Status }}'];

it('works anew only on the rows whose record changed', () => {
  const store = setUpRecords();
  const interpolation = TestBed.inject(InterpolationService);
  const conditions = TestBed.inject(DynamicConditionService);
  const tasks = rowNumbers.map((Nr) => ({ Nr, Name: `Customer ${Nr}`, City: 'Ulm', Status: 4 }));
  store.dispatch(new CreateOrReplace('Task', tasks));

  const filled = vi.spyOn(interpolation, 'interpolate');
  const evaluated = vi.fn();
  const statusIs = (status: number): ConditionNode => ({
    _type: 'BINARY',
    // Deciding the condition reads its operator, so a getter in place of a plain value makes each
    // decision countable.
    get bin() {
      evaluated();
      return '==' as const;
    },
    l: { _type: 'PROPERTY_VALUE', e: 'Task', p: 'Status' },
    r: status,
  });
  const rowConditions = [statusIs(4), statusIs(6)];

  const shown = rowNumbers.map((selectedEntityId) => {
    const row = { parentGuid: 'list', selectedEntityName: 'Task', selectedEntityId };
    const latest: unknown[] = [];
    const streams: Observable<unknown>[] = [
      ...texts.map((text) => interpolation.selectCustomTextValue(text, row)),
      ...rowConditions.map((condition) => conditions.evaluate(condition, row)),
    ];
    // The subscriptions stay open and write into the same array that is returned: after the
    // update, its slots hold the newer values.
    streams.forEach((stream, at) => stream.subscribe((value) => (latest[at] = value)));
    return latest;
  });
  // Index 16 is row 17, as the rows count from 1. The status appears as its translation key
  // because the fake localization returns keys untranslated.
  expect(shown[16]).toEqual(['Customer 17', 'Ulm', 'Customer 17: task_status_04_approach', true, false]);

  filled.mockClear();
  evaluated.mockClear();
  store.dispatch(new Update('Task', 17, { Status: 6 }));

  expect(shown[16]).toEqual(['Customer 17', 'Ulm', 'Customer 17: task_status_06_done', false, true]);
  // Name and City of task 17 keep their values, so only the text with the status is filled again;
  // both conditions look at the status.
  expect(filled).toHaveBeenCalledTimes(1);
  expect(evaluated).toHaveBeenCalledTimes(2);
});
