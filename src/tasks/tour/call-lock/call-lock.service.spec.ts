/*
 * Runs CallLockService against an engine with small workflows and checks whether the process at
 * hand is read-only after changes to tours and calls. Before each test, tour 7 is under way and
 * holds calls 1 and 2. The tests start the service themselves with init(), before or after a call
 * is opened, and wait with settle() before they look at the outcome.
 */
import { TestBed } from '@angular/core/testing';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { EnumTourStatus } from '../../../core/entities/enums/resources/enum-tour-status';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { RunningEngine } from '../../../engine/running-engine.fixture';
import { CreateOrReplace, SetActive, Update } from '../../../state/entities/entities.actions';
import {
  ContinueProcess,
  SetCallProcessItemReadOnly,
  StartProcess,
} from '../../../state/oxel/oxel-engine.actions';
import { selectCurrentProcess, selectTopProcessGuid } from '../../../state/oxel/oxel.selectors';
import { CallLockService } from './call-lock.service';

/**
 * The text gives only the order of the steps; impl and configs are put on the elements afterwards.
 */
const tour = processOf('Sub_Tour', { impl: 'tour-process' }, 'Start > User_List > CallTask:Sub_Call > End');
Object.assign(tour.flowElements!['User_List'], {
  impl: 'call-list',
  configs: { callSelectionType: 'FreeSelection', showFutureTourCalls: true },
});
/**
 * Three ways lead to the same Sub_Call: through the tour and its list, through a second list after
 * Start_Signal, and after Start_SignalDoor through a step that loads a call by its number without
 * any list. A test picks one of the latter two by its startEventId.
 */
const day = processOf(
  'Process_Day',
  { impl: 'root-process' },
  `Start > Call_Tour:Sub_Tour > End
   Start_Signal > User_Coming > CallTask:Sub_Call > End
   Start_SignalDoor > User_Load > CallTask_Door:Sub_Call > End`,
);
Object.assign(day.flowElements!['User_Load'], { impl: 'load-call-by-id' });
Object.assign(day.flowElements!['User_Coming'], { impl: 'call-list' });

const started = EnumTourStatus.tourstatus_workstart;

describe('the lock of calls', () => {
  let engine: RunningEngine;
  const isReadOnly = () => engine.store.selectSnapshot(selectCurrentProcess())?.readOnly;
  // A timeout without delay resolves in a later task, so promise callbacks that are already
  // waiting run first.
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  // Status holds flags and is replaced as a whole. A pause is therefore started | paused, and
  // passing started alone ends it.
  const setTour = (Status: number) => {
    engine.store.dispatch(new Update('TourData', 7, { Status }));
    return settle();
  };

  beforeEach(() => {
    localStorage.clear();
    engine = new RunningEngine();
    engine.store.dispatch([
      new CreateOrReplace('TourData', [{ Nr: 7, Date: new Date(2024, 4, 6), Status: started }]),
      new CreateOrReplace('Task', [
        { Nr: 1, TourNr: 7, TourSequence: 1, Status: 2 },
        { Nr: 2, TourNr: 7, TourSequence: 2, Status: 2 },
      ]),
    ]);
    // The records are in the store before the workflow runs, so the list finds its calls when it
    // is reached.
    engine.run(
      workflowOf(day, tour, processOf('Sub_Call', { impl: 'call-process' }, 'Start > User_A > User_B > End')),
    );
  });

  it('closes the call at hand while the tour pauses, and says it once', async () => {
    const said = vi.fn();
    // Subscribed before init(), or the first report of the service would go uncounted.
    TestBed.inject(Actions).pipe(ofActionDispatched(SetCallProcessItemReadOnly)).subscribe(said);
    engine.choose(1);
    // As after a restart in the middle of a call: no list is on the screen.
    TestBed.inject(CallLockService).init();
    await settle();
    expect(isReadOnly()).toBe(false);
    await setTour(started | EnumTourStatus.tourstatus_paused);
    expect(isReadOnly()).toBe(true);
    engine.store.dispatch(new Update('Task', 1, { Comment: 'Rain' }));
    await settle();
    // One report came from init() with the call open and one from the pause with the call closed.
    // The new comment on the task leads to the same map of guids and flags, which
    // distinctUntilChanged holds back.
    expect(said).toHaveBeenCalledTimes(2);
    await setTour(started);
    expect(isReadOnly()).toBe(false);
  });

  // In the first row call 3 is in tour 7 when it is opened for work, and moves to tour 8 only
  // later. In the second it is in tour 8 from the start and is opened read-only.
  it.each([
    ['open that the office moves there while he pauses in it', 7, false],
    ['closed that he only looks at', 8, true],
  ])('leaves a call of the next day %s', async (_, TourNr, isClosed) => {
    engine.store.dispatch([
      new CreateOrReplace('TourData', [{ Nr: 8, Date: new Date(2024, 4, 7), Status: 0 }]),
      new CreateOrReplace('Task', [{ Nr: 3, TourNr, TourSequence: 3, Status: 2 }]),
    ]);
    TestBed.inject(CallLockService).init();
    engine.store.dispatch(new SetActive('Task', 3));
    engine.finish({ Type: 'CallListOutput', readonly: isClosed }, 3);
    await settle();
    await setTour(started | EnumTourStatus.tourstatus_paused);
    // Only the first row changes its tour here. The call then is no longer among those of the tour
    // at hand, but as it was begun, the list's read-only mark doesn't close it.
    engine.store.dispatch(new Update('Task', 3, { TourNr: 8, Status: 3 }));
    await settle();
    // The pause closes the call in both rows; what sets them apart shows only once it is over.
    expect(isReadOnly()).toBe(true);
    await setTour(started);
    expect(isReadOnly()).toBe(isClosed);
  });

  it('follows the list that the call was opened from, not another one that he looks at', async () => {
    TestBed.inject(CallLockService).init();
    engine.choose(2);
    const guid = engine.store.selectSnapshot(selectTopProcessGuid)!;
    // The new process hangs below the open call. findList() walks upwards from the parent of the
    // call, so it comes past the tour's list but not past this one.
    engine.store.dispatch(new StartProcess({ id: day.id, startEventId: 'Start_Signal', parentGuid: guid }));
    expect(engine.at).toBe('User_Coming');
    await settle();
    engine.store.dispatch(new ContinueProcess({ guid }));
    await settle();
    expect([engine.at, isReadOnly()]).toEqual(['User_A', false]);
  });

  it('leaves the call at hand open when it is chosen again in a list that only shows it', async () => {
    TestBed.inject(CallLockService).init();
    engine.choose(2);
    const parentGuid = engine.store.selectSnapshot(selectTopProcessGuid)!;
    engine.store.dispatch(new StartProcess({ id: day.id, startEventId: 'Start_Signal', parentGuid }));
    engine.store.dispatch(new SetActive('Task', 2));
    // The output asks for read-only, yet call 2 is already open for work, and that is what has to
    // count.
    engine.finish({ Type: 'CallListOutput', readonly: true }, 2);
    await settle();
    expect([engine.at, isReadOnly()]).toEqual(['User_A', false]);
  });

  it('closes a call that was opened elsewhere only while the tour pauses', async () => {
    TestBed.inject(CallLockService).init();
    const parentGuid = engine.store.selectSnapshot(selectTopProcessGuid)!;
    engine.store.dispatch(new StartProcess({ id: day.id, startEventId: 'Start_SignalDoor', parentGuid }));
    engine.finish({ Type: 'LoadCallByIdOutput', Success: true }, 2);
    // The list opens nothing beside what is under way.
    engine.store.dispatch(new Update('Task', 1, { Status: 4 }));
    await settle();
    // With no list to follow, follow() looks at the pause alone: open, closed, and open again
    // below.
    expect(isReadOnly()).toBe(false);
    await setTour(started | EnumTourStatus.tourstatus_paused);
    expect(isReadOnly()).toBe(true);
    await setTour(started);
    expect(isReadOnly()).toBe(false);
  });
});
