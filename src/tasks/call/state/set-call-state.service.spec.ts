import { TestBed } from '@angular/core/testing';
import { DateTimePickerService } from '../../../platform/date-time-picker/date-time-picker.service';
import { ActionSheetService } from '../../../platform/dialogs/action-sheet.service';
import { AlertService, type AlertValues, type Validated } from '../../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../../platform/dialogs/toast-notification.service';
import { SyncContext } from '../../../core/entities/sync-context';
import { Remove, SetActive } from '../../../state/entities/entities.actions';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import { StartProcess } from '../../../state/oxel/oxel-engine.actions';
import { selectOxelState } from '../../../state/oxel/oxel.selectors';
import { SyncContextService } from '../../../sync/data/sync-context.service';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { WayBackService } from '../../../engine/service-tasks/way-back.service';
import { PoolRefusalsService } from './pool-refusals.service';
import { SetCallStateService } from './set-call-state.service';

describe('SetCallStateService', () => {
  const showActionSheet = vi.fn();
  const showToast = vi.fn();
  const poolRefusals = { isAccepted: vi.fn() };
  const wayBack = { goBack: vi.fn() };
  let typed: string[];
  let syncContext: SyncContext;
  let trial: TaskTrial;

  /** Types one answer after the other until one is accepted. */
  const prompt = async (
    validate: (values: AlertValues) => Validated<unknown>,
    _header: string,
    { name }: { name: string },
  ) => {
    for (const text of typed) {
      const { valid, value } = validate({ [name]: text });
      if (valid) return value;
    }
    throw new Error('nothing was accepted');
  };

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date(2024, 2, 5, 10), toFake: ['Date'] });
    vi.resetAllMocks();
    syncContext = SyncContext.Default;
    trial = new TaskTrial(
      { provide: ActionSheetService, useValue: { showActionSheet } },
      { provide: AlertService, useValue: { prompt } },
      { provide: ToastNotificationService, useValue: { showToast } },
      { provide: PoolRefusalsService, useValue: poolRefusals },
      { provide: WayBackService, useValue: wayBack },
      { provide: SyncContextService, useValue: { getContextOf: () => syncContext } },
    ).hold('Task', { Nr: 17, Status: 2 });
  });

  afterEach(() => vi.useRealTimers());

  it('shows the state at once and reports it with the change', async () => {
    await trial.reach({ State: '5' }).run(SetCallStateService);
    const Timestamp = new Date();
    expect(trial.record('Task', 17)).toEqual({ Nr: 17, Status: 5, TourArrival: Timestamp });
    expect(trial.sent).toHaveLength(1);
    const [{ request, localChanges }] = trial.sent;
    const Sender = { UserID: 'R17', Platform: 0, DeviceID: 'device-1' };
    expect({ ...request }).toEqual({ CallNr: 17, State: 5, Timestamp, Sender });
    expect(localChanges).toEqual({ Task: { 17: { Status: 5, TourArrival: Timestamp } } });
    expect(trial.isFinished).toBe(true);
  });

  it('reports a new call on a day without a tour as of now, not for the day of the last one', async () => {
    const lastTour = { Nr: 6, EngineerNr: 5, Date: new Date(2024, 2, 1) };
    trial.hold('Engineer', { Nr: 5, Id: 'R17' }).hold('TourData', lastTour);
    trial.engine.store.dispatch(new SetActive('Engineer', 5));
    const pick = vi.spyOn(TestBed.inject(DateTimePickerService), 'pickDateTime').mockResolvedValue(null);
    await trial.reach({ State: 4 }).run(SetCallStateService);
    expect(pick).not.toHaveBeenCalled();
  });

  it.each([12, 'done', '', null, undefined])('refuses the state %j', async (State) => {
    const run = trial.reach({ State }).run(SetCallStateService);
    await expect(run).rejects.toThrow('SetCallState: wrong call state configuration');
    expect(trial.isFinished).toBe(false);
  });

  it('reports nothing for a call process that works on no call', async () => {
    const run = trial.reach({ State: 4 }, {}, null).run(SetCallStateService);
    await expect(run).rejects.toThrow('SetCallState: call not found');
    expect([trial.sent, trial.record('Task', 17)?.Status]).toEqual([[], 2]);
  });

  it('goes on where the office has taken the call away: nothing is left to report', async () => {
    trial.reach({ State: 6 }).engine.store.dispatch(new Remove('Task', [17]));
    await trial.hold('Task', { Nr: 18 }).run(SetCallStateService);
    expect([trial.sent, trial.isFinished]).toEqual([[], true]);
  });

  it.each([
    ['the call that was chosen', SyncContext.Default, 18, 18],
    ['the first of the day where none was', SyncContext.Default, null, 17],
    ['none of the pool where none was', SyncContext.CallPool, null, undefined],
  ])('reports %s outside the process of a call', async (_, context, chosen, reported) => {
    syncContext = context;
    trial.hold('Task', { Nr: 18 });
    const lines = 'Start > Service_Tried > User_Next > End';
    trial.engine.run(workflowOf(processOf('Process_Day', { impl: 'root-process' }, lines)));
    if (chosen) trial.engine.store.dispatch(new SetActive('Task', chosen));
    const task = { ...trial.engine.store.selectSnapshot(selectCurrentActivity())!, configs: { State: 4 } };
    const run = TestBed.inject(SetCallStateService).run(task.guid, task.parentGuid, task);
    if (reported) await run;
    else await expect(run).rejects.toThrow('SetCallState: call not found');
    expect(trial.sent.map(({ request }) => request)).toEqual(
      reported ? [expect.objectContaining({ CallNr: reported })] : [],
    );
  });

  it('asks why, in words of the workflow and of the technician', async () => {
    const reasons = [
      { id: '3', text: 'Customer absent' },
      { id: 4, text: 'No parts' },
    ];
    showActionSheet.mockImplementation(async (_header, items) => items[1]);
    typed = ['closed for holidays'];
    await trial.reach({ State: 7, reasons, enterCustomReason: true }).run(SetCallStateService);
    expect(trial.sent[0].request).toMatchObject({
      Substate: 4,
      Info: 'No parts (4)',
      CustomResultText: 'closed for holidays',
    });
  });

  it('takes the only reason without a question where it may', async () => {
    const reasons = [{ id: 3, text: 'Customer absent' }];
    await trial.reach({ State: 7, reasons, skipSelectWithOneReason: true }).run(SetCallStateService);
    expect(trial.sent[0].request).toMatchObject({ Substate: 3, Info: 'Customer absent (3)' });
    expect(showActionSheet).not.toHaveBeenCalled();
  });

  it('asks for the time that the rest will take, if a further call comes of it', async () => {
    trial.reach({ State: 10, followUpIfNextDayCall: true });
    trial.hold('Settings', { NR: 1, PartialDoneStateCreateFollowUp: true });
    typed = ['', '1.5', '0', '90'];
    await trial.run(SetCallStateService);
    expect(trial.sent[0].request).toMatchObject({ Duration: 90 });
    expect(showToast.mock.calls.map(([text]) => text)).toEqual([
      'global_value_integer_error',
      'global_value_integer_error',
      'global_value_positivenumber_error',
    ]);
  });

  it('does not ask for it otherwise', async () => {
    await trial.reach({ State: 10, followUpIfNextDayCall: true }).run(SetCallStateService);
    expect(trial.sent[0].request).not.toHaveProperty('Duration');
  });

  it.each([
    ['accepts', true, 4],
    ['refuses', false, 2],
  ])('takes a call over from the pool when the server %s', async (_, isAccepted, status) => {
    syncContext = SyncContext.CallPool;
    const meta = { success: isAccepted };
    trial.executeRequest.mockResolvedValue({ meta });
    poolRefusals.isAccepted.mockResolvedValue(isAccepted);
    await trial.reach({ State: 4 }).run(SetCallStateService);
    expect(trial.executeRequest.mock.lastCall![0]).toMatchObject({ State: 4, AllowRescheduling: false });
    expect(wayBack.goBack).toHaveBeenCalledTimes(isAccepted ? 0 : 1);
    expect(trial.record('Task', 17)?.Status).toBe(status);
    expect(trial.dataService.keepAsOwn.mock.calls).toEqual(isAccepted ? [[{ Nr: 17, Status: 4 }]] : []);
    expect([trial.sent, trial.isFinished]).toEqual([[], isAccepted]);
  });
});

it('queues what a reminder reports while the pool is open', async () => {
  const trial = new TaskTrial({ provide: PoolRefusalsService, useValue: {} }).hold('Task', { Nr: 17 });
  const lines = `Start > User_A > End
                 Start_Signal > Service_State > End_2
                 Start_Signal_Pool > Call:Sub_Pool > End_3`;
  const pool = processOf('Sub_Pool', { impl: 'call-pool-process' }, 'Start > User_Pool > End');
  const { store } = trial.engine.run(workflowOf(processOf('Day', { impl: 'root-process' }, lines), pool));
  const parentGuid = store.selectSnapshot(selectOxelState).currentProcess;
  store.dispatch(new StartProcess({ id: 'Day', startEventId: 'Start_Signal', parentGuid }));
  const step = { ...store.selectSnapshot(selectCurrentActivity())!, configs: { State: 4 } };
  store.dispatch(new StartProcess({ id: 'Day', startEventId: 'Start_Signal_Pool', parentGuid }));
  await TestBed.inject(SetCallStateService).run(step.guid, step.parentGuid, step);
  expect([trial.engine.at, trial.sent.length]).toEqual(['User_Pool', 1]);
});
