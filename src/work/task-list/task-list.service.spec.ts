import { TestBed } from '@angular/core/testing';
import { EnumTourStatus } from '../../core/entities/enums/resources/enum-tour-status';
import { processOf, workflowOf } from '../../engine/operators/workflow.fixture';
import { RunningEngine } from '../../engine/running-engine.fixture';
import type { LocalizationFake } from '../../expressions/services/services.fixture';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { CreateOrReplace, SetActive, Update } from '../../state/entities/entities.actions';
import { selectCurrentProcess, selectInstances } from '../../state/oxel/oxel.selectors';
import { EnteredWork } from '../../sync/data/entered-work';
import type { CallListItem } from '../day/call-list-item';
import { TaskListService } from './task-list.service';

const started = EnumTourStatus.tourstatus_workstart;

let engine: RunningEngine;
/** What the list says of the two calls, at each time that it is new. */
const heard: string[] = [];

beforeEach(() => {
  localStorage.clear();
  heard.length = 0;
  const existsFor = (callNr: number) => callNr === 1 && engine.at !== 'User_List';
  engine = new RunningEngine({ provide: EnteredWork, useValue: { existsFor, isToBeSettled: () => false } });
  engine.store.dispatch([
    new CreateOrReplace('TourData', [{ Nr: 7, Date: new Date(2024, 4, 6), Status: started }]),
    new CreateOrReplace('Task', [
      { Nr: 1, TourNr: 7, TourSequence: 1, Status: 2 },
      { Nr: 2, TourNr: 7, TourSequence: 2, Status: 2 },
    ]),
    new SetActive('TourData', 7),
  ]);
  engine.run(
    workflowOf(
      processOf('Process_Day', { impl: 'root-process' }, 'Start > Call_Tour:Sub_Tour > End'),
      processOf('Sub_Tour', { impl: 'tour-process' }, 'Start > User_List > CallTask:Sub_Call > End'),
      processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_A > User_B > End'),
    ),
  );
  const { guid } = engine.store.selectSnapshot(selectCurrentProcess())!;
  TestBed.inject(TaskListService)
    .selectTaskList(guid, {})
    .subscribe((items) => heard.push(items.map(({ readonly }) => (readonly ? 'closed' : 'open')).join(' ')));
});

it('lists the active tour where no process stands for one, not the first on the device', () => {
  engine.store.dispatch([
    new CreateOrReplace('TourData', [{ Nr: 6, Date: new Date(2024, 4, 5), Status: started }]),
    new CreateOrReplace('Task', [{ Nr: 3, TourNr: 6, Status: 2 }]),
  ]);
  const lists: string[] = [];
  const numbers = (items: readonly CallListItem[]) =>
    items.map(({ data }) => ('Nr' in data ? data.Nr : '')).join(' ');
  const processes = Object.values(engine.store.selectSnapshot(selectInstances));
  const { guid } = processes.find(({ impl }) => impl === 'root-process')!;
  engine.store.dispatch(new SetActive('TourData', 7, guid));
  TestBed.inject(TaskListService)
    .selectTaskList(guid, {})
    .subscribe((items) => lists.push(numbers(items)));
  engine.store.dispatch(new SetActive('TourData', 6, guid));
  expect(lists).toEqual(['1 2', '3']);
  expect(numbers(TestBed.inject(TaskListService).getTaskList(guid, {}))).toBe('3');
});

it('follows the calls of the tour and the language of the user', () => {
  expect(heard).toEqual(['open closed']);
  engine.store.dispatch(new Update('Task', 1, { Status: 6 }));
  expect(heard).toEqual(['open closed', 'closed open']);
  (TestBed.inject(LocalizationService) as unknown as LocalizationFake).translationChanged.next('sk');
  expect(heard).toHaveLength(3);
});

it('closes a call that is done when its process ends, with what was entered there', () => {
  engine.choose(1);
  engine.store.dispatch(new Update('Task', 1, { Status: 6 }));
  expect(heard.at(-1)).toBe('open open');
  engine.finish();
  engine.finish();
  expect(heard.at(-1)).toBe('closed open');
});
