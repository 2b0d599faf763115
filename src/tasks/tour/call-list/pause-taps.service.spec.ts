/*
 * Checks what a tap on a planned pause leads to, by building a day from records and looking at the
 * calls that reach faked dialogs and pause services. The tap helper puts tours, interruptions and
 * calls into a trial engine, makes tour 7 the active one, takes the first pause that the task list
 * returns and hands it to the service. The fakes are shared by the tests, so their recorded calls
 * are cleared and the answer to a question is set back to yes before each test.
 */
import { TestBed } from '@angular/core/testing';
import type { Interruption, Task, TourData } from '../../../core/entities/entity-types';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { SetActive } from '../../../state/entities/entities.actions';
import { isPauseItem } from '../../../work/day/call-list-item';
import { TourBreakService } from '../../../work/pauses/breaks/tour-break.service';
import { ShortAbsenceService } from '../../../work/pauses/interruptions/short-absence.service';
import { TaskListService } from '../../../work/task-list/task-list.service';
import type { CallListConfig } from './call-list-config';
import { PauseTapsService } from './pause-taps.service';

/**
 * Months count from 0, so this is 5 March 2024. It lies behind the real clock, so a planned time
 * of this day counts as past unless a test sets the clock itself.
 */
const today = new Date(2024, 2, 5);
const at = (hour: number, day = 5) => new Date(2024, 2, day, hour);
/**
 * Break1 counts minutes from midnight: 720 / 60 = 12, which is why a break planned like this is
 * expected at 12:00 below.
 */
const tour = { Nr: 7, Date: today, Status: 16, Break1: 720, Break1Minutes: 30, Break1Status: 2 };
const interruption: Interruption = { NR: 900, TourId: 7, Date: today, Start: at(10), Duration: 45, State: 2 };

const alerts = { alert: vi.fn(), yesNo: vi.fn() };
const startBreak = vi.fn();
const absences = {
  startShortAbsence: vi.fn(),
  takeUp: vi.fn(),
  showShortAbsenceConfirmationModal: vi.fn(),
  showShortAbsenceInputModal: vi.fn(),
};

/** The technician taps the first pause of his day. */
async function tap(
  records: { tours?: object[]; interruptions?: Interruption[]; calls?: Task[] },
  config: CallListConfig = {},
  taps = 1,
): Promise<void> {
  const trial = new TaskTrial(
    { provide: AlertService, useValue: alerts },
    { provide: TourBreakService, useValue: { startBreak } },
    { provide: ShortAbsenceService, useValue: absences },
  );
  // Without tours of its own, a test gets one with Break1 at 0, so that the first pause in the
  // list is the interruption and not a break.
  const { tours = [{ ...tour, Break1: 0 }], interruptions = [], calls = [] } = records;
  trial.hold('TourData', ...(tours as TourData[])).hold('Interruption', ...interruptions);
  trial.hold('Task', { Nr: 17, TourNr: 7, Status: 6, TourSequence: 1, TourArrival: at(9) }, ...calls);
  trial.reach(null, undefined, null);
  trial.engine.store.dispatch(new SetActive('TourData', 7));
  const item = TestBed.inject(TaskListService).getTaskList('', config).find(isPauseItem)!;
  const pauses = TestBed.inject(PauseTapsService);
  // The taps start together, before the answer to a question can arrive, so a second one meets the
  // first while it still waits.
  await Promise.all(Array.from({ length: taps }, () => pauses.tap(item, '', config)));
}

beforeEach(() => {
  vi.clearAllMocks();
  // Clearing the mocks drops recorded calls but keeps the implementation, so a refusal set by one
  // test would otherwise last into the next.
  alerts.yesNo.mockResolvedValue(true);
});
afterEach(() => vi.useRealTimers());

describe('a break', () => {
  const free: CallListConfig = { callSelectionType: 'FreeSelection' };

  it('begins now, once, when the technician means it', async () => {
    await tap({ tours: [tour] }, free, 2);
    expect(alerts.yesNo.mock.calls).toEqual([['calllist_start_break_now']]);
    expect(startBreak.mock.calls).toEqual([[1, { timeStamp: undefined, duration: 30, tourNr: 7 }]]);
    // The records are not cleared between the two rounds, so the single start counted at the end
    // is the one from the first round.
    alerts.yesNo.mockResolvedValue(false);
    await tap({ tours: [tour] }, free);
    expect(startBreak).toHaveBeenCalledOnce();
  });

  it('of an earlier tour was when it was planned', async () => {
    const earlier = { ...tour, Nr: 8, Date: at(0, 4) };
    await tap(
      { tours: [earlier, { ...tour, Break1: 0 }] },
      { callSelectionType: 'NetIdSelection', showFutureTourCalls: true },
    );
    expect(startBreak.mock.calls).toEqual([[1, { timeStamp: at(12, 4), duration: 30, tourNr: 8 }]]);
  });

  it.each([
    ['is over', { Break1Status: 6 }, free, [['calllist_break_already_reported']]],
    ['is not its turn', {}, { absenceFeedback: 'Disabled' }, [['calllist_break_planned_later']]],
    ['runs', { Break1Status: 5 }, free, []],
  ])('that %s does not begin', async (_, fields, config, told) => {
    await tap({ tours: [{ ...tour, ...fields }] }, config);
    expect([alerts.alert.mock.calls, alerts.yesNo.mock.calls]).toEqual([told, []]);
  });
});

describe('an interruption', () => {
  const manual: CallListConfig = { absenceFeedback: 'Manual', maxTimeOverDraft: 15 };

  it('starts when the technician means it', async () => {
    await tap({ interruptions: [interruption] });
    expect(alerts.yesNo.mock.calls).toEqual([['calllist_start_interday_absence_now']]);
    expect(absences.startShortAbsence.mock.calls).toEqual([[interruption]]);
  });

  it.each([
    ['is over', 6, [['calllist_interday_absence_already_reported']], 0],
    ['runs, or did before the last login', 5, [], 1],
  ])('that %s does not start anew', async (_, State, told, takenUp) => {
    await tap({ interruptions: [{ ...interruption, State }] });
    expect([alerts.alert.mock.calls, absences.takeUp.mock.calls.length]).toEqual([told, takenUp]);
    expect(absences.startShortAbsence).not.toHaveBeenCalled();
  });

  it('is confirmed when it is the next one of the day, not before the last call was done', async () => {
    // The config hides the done call of 9:00, yet at(9) arrives as the minimum time, because the
    // service asks for the whole list.
    await tap({ interruptions: [interruption] }, { ...manual, hideCompletedCalls: true });
    expect(absences.showShortAbsenceConfirmationModal.mock.calls).toEqual([[interruption, 15, at(9)]]);
  });

  it('is confirmed at its time, though a later call was called off or done early', async () => {
    // Only Date is faked, so promises and timers run as usual. At 11:00 the calls of 14:00 and
    // 15:00 are still ahead, although their states are 9 and 6, and the minimum time stays at the
    // 9:00 call.
    vi.useFakeTimers({ toFake: ['Date'], now: at(11) });
    const calls = [9, 6].map((Status, place) => ({
      Nr: 18 + place,
      TourNr: 7,
      Status,
      TourSequence: 5 + place,
      TourArrival: at(14 + place),
    }));
    await tap({ interruptions: [interruption], calls }, manual);
    expect(absences.showShortAbsenceConfirmationModal.mock.calls).toEqual([[interruption, 15, at(9)]]);
  });

  it('can only be moved while another one comes before it', async () => {
    const other = { ...interruption, NR: 901, Start: at(8), reihenfolge: 3 };
    await tap({ interruptions: [interruption, other] }, manual);
    const options = { interruption, minimumTime: at(9), isUpdate: true };
    expect(absences.showShortAbsenceInputModal.mock.calls).toEqual([[options]]);
  });
});
