/*
 * Checks in which order a logout sends, asks and deletes, and that a refusal or a failure leaves
 * the work on the device. The queue is a fake that reads the shared device object, so a test can
 * change what is waiting while the logout runs. The queue's progress is played by dispatching a
 * status to the store, and fake timers stand in for the time that passes meanwhile. deleteAll
 * serves as the mark of a logout that went through.
 */
import { TestBed } from '@angular/core/testing';
import { ShownScreen } from '../../../engine/hosting/shown-screen';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { LoadingSpinnerService } from '../../../platform/dialogs/loading-spinner.service';
import type { RequestStatus } from '../../../state/app/app-state.model';
import { SetRequestQueueStatus } from '../../../state/app/app.actions';
import { Drafts } from '../../../storage/drafts/drafts';
import { AttachmentService } from '../../../sync/attachments/attachment.service';
import { LoginLogoutNavigationService } from '../../../sync/authentication/login-logout-navigation.service';
import { LoginSubject } from '../../../sync/authentication/login-subject';
import { WorkCompanions } from '../../../sync/authentication/work-companion';
import { DataService } from '../../../sync/data/data.service';
import { EnteredWork } from '../../../sync/data/entered-work';
import { RecordDrafts } from '../../../sync/data/record-drafts';
import { RequestQueue } from '../../../sync/queue/request-queue';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { DoLogoutService, type Loss } from './do-logout.service';

describe('DoLogoutService', () => {
  const alert = vi.fn();
  const yesNo = vi.fn();
  const dismiss = vi.fn();
  const forgetAll = vi.fn(async () => undefined);
  const deleteAll = vi.fn(async () => undefined);
  const leaveFiles = vi.fn(async () => undefined);
  const reportAppStart = vi.fn();
  const proceed = vi.fn();
  const giveUp = vi.fn();
  const device = { requests: [] as string[], hasLocalChanges: false, numOfHeldUp: 0 };
  let trial: TaskTrial;

  /** The queue tells how far it has come; its status before a logout may be an old one. */
  const tell = (latestRequestStatus: RequestStatus) => {
    const status = { requests: [], currentRequest: '', localChanges: false, latestRequestStatus };
    trial.engine.store.dispatch(new SetRequestQueueStatus(status));
  };

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    // clearAllMocks forgets the calls but not the behaviour. Without this reset, what one test
    // made of proceed would act in the next.
    proceed.mockReset();
    Object.assign(device, { requests: [], hasLocalChanges: false, numOfHeldUp: 0 });
    const queue = {
      // Local changes count as one more: two requests and changes make 3.
      countPending: async () => device.requests.length + Number(device.hasLocalChanges),
      proceedQueueIfNecessary: proceed,
      // A getter, because tests set the number after this object is built; a plain property would
      // stay at 0.
      get numOfHeldUp() {
        return device.numOfHeldUp;
      },
      setAside: [{ ws: 'MobileRegisterService', body: '<CallNr>17</CallNr>', localChanges: {} }],
      giveUp,
    };
    trial = new TaskTrial(
      { provide: RequestQueue, useValue: queue },
      { provide: DataService, useValue: { deleteAll, registerEntities: vi.fn(), reportAppStart } },
      { provide: AttachmentService, useValue: { leaveFiles } },
      { provide: WorkCompanions, useValue: { forgetAll } },
      { provide: AlertService, useValue: { alert, yesNo } },
      { provide: LoadingSpinnerService, useValue: { showLoadingSpinner: async () => ({ dismiss }) } },
    ).reach();
  });

  afterEach(() => vi.useRealTimers());

  it('ends the login at once when everything has reached the server', async () => {
    await trial.run(DoLogoutService);
    expect(forgetAll).toHaveBeenCalledOnce();
    // By then the device has forgotten which files the server has.
    expect(leaveFiles).toHaveBeenCalledBefore(deleteAll);
    // With nothing waiting, the queue isn't even started.
    expect([deleteAll.mock.calls.length, proceed.mock.calls]).toEqual([1, []]);
    expect(TestBed.inject(LoginSubject).value).toBe(false);
  });

  it.each([true, false])('asks the screen whether it lets go of the technician: %s', async (answer) => {
    // A screen that refuses ends the logout at its first condition, before anything is asked, sent
    // or deleted.
    TestBed.inject(ShownScreen).follow(async () => answer);
    expect(await TestBed.inject(DoLogoutService).logout()).toBe(answer);
    expect(deleteAll).toHaveBeenCalledTimes(Number(answer));
  });

  it('first closes what is open, so that nothing of it is answered by the next technician', async () => {
    const overlays = ['ion-modal', 'ion-popover', 'ion-alert', 'ion-action-sheet'].map((kind) => {
      const close = vi.fn();
      document.body.append(Object.assign(document.createElement(kind), { dismiss: close }));
      return close;
    });
    await trial.run(DoLogoutService);
    for (const close of overlays) expect(close).toHaveBeenCalledBefore(deleteAll);
    // The document outlives the test, so the elements would otherwise still be there for the next
    // one.
    document.body.replaceChildren();
  });

  it('fills the stores with what is kept once they are emptied', async () => {
    const reset = vi.spyOn(TestBed.inject(LoginLogoutNavigationService), 'logoutAndNavigateToLogin');
    // The order is judged by the first call of each, so one made before the logout must not count.
    reportAppStart.mockClear();
    await trial.run(DoLogoutService);
    expect(reset).toHaveBeenCalledBefore(reportAppStart);
  });

  it.each([
    ['stays when the answer is no', false],
    ['leaves when the answer is yes', true],
  ])('asks who could not log in again for want of the server, and %s', async (_, answer) => {
    // Nothing waits, yet the last status is a failure: that alone makes the service ask, once.
    tell('fail');
    yesNo.mockResolvedValue(answer);
    expect(await TestBed.inject(DoLogoutService).logout()).toBe(answer);
    expect([yesNo.mock.calls.length, deleteAll.mock.calls.length]).toEqual([1, Number(answer)]);
  });

  it.each([false, true])(
    'names what the next steps would have sent of a call that is done: %s',
    async (answer) => {
      const enteredWork = TestBed.inject(EnteredWork);
      vi.spyOn(enteredWork, 'callsToReport').mockReturnValue([17]);
      vi.spyOn(enteredWork, 'lossesOf').mockReturnValue(['Bakery: Seal']);
      const discard = vi.spyOn(TestBed.inject(RecordDrafts), 'discard');
      yesNo.mockResolvedValue(answer);
      expect(await TestBed.inject(DoLogoutService).logout()).toBe(answer);
      expect(yesNo.mock.lastCall![1].details).toContain('Bakery: Seal');
      // The steps are discarded after the yes and before the deletion; a no returns earlier and
      // leaves them alone.
      expect(discard.mock.calls).toEqual(answer ? [[17, true]] : []);
    },
  );

  it('deletes nothing that was reported while it asked', async () => {
    tell('fail');
    // The request arrives while the question is open; push returns the new length, 1, so the
    // answer is yes. The service then counts again, finds 1 waiting and tries to send it. That
    // fails, and so the yes doesn't lead to a deletion.
    yesNo.mockImplementation(async () => device.requests.push('MobileSendTimeStamp') > 0);
    proceed.mockImplementation(() => setTimeout(() => tell('fail')));
    const logout = TestBed.inject(DoLogoutService).logout();
    await vi.advanceTimersByTimeAsync(10);
    expect([await logout, deleteAll.mock.calls]).toEqual([false, []]);
  });

  it.each([
    ['requests', { requests: ['MobileSetCallState'] }],
    ['changes', { hasLocalChanges: true }],
  ])('sends waiting %s first', async (_, waiting) => {
    // Either case counts as 1, so the service waits 5000 ms for a sign of life.
    Object.assign(device, waiting);
    const logout = TestBed.inject(DoLogoutService).logout();
    await vi.waitFor(() => expect(proceed).toHaveBeenCalled());
    tell('proceed');
    // The status 'proceed' has begun the wait anew without ending it, and 4000 ms are less than
    // the 5000 allowed: the logout is still waiting.
    await vi.advanceTimersByTimeAsync(4000);
    expect(deleteAll).not.toHaveBeenCalled();
    // Must come before 'idle', since the service counts once more as soon as the queue has
    // settled; anything left would keep the technician logged in.
    Object.assign(device, { requests: [], hasLocalChanges: false });
    tell('idle');
    expect(await logout).toBe(true);
    expect(deleteAll).toHaveBeenCalled();
    expect(dismiss).toHaveBeenCalled();
  });

  // Both kinds of loss skip the questions and the sending, hence no call of proceed. They differ
  // in the draft: 'unsent' keeps 'Seal', 'everything' forgets it too.
  it.each<[Loss, unknown]>([
    ['unsent', 'Seal'],
    ['everything', undefined],
  ])('leaves at once when the technician agrees to lose %s', async (losing, left) => {
    device.requests = ['MobileSetCallState'];
    const drafts = TestBed.inject(Drafts);
    await drafts.keep('reports', [{ name: 'call 17', value: 'Seal' }]);
    expect(await TestBed.inject(DoLogoutService).logout(losing)).toBe(true);
    expect([proceed.mock.calls, drafts.find('reports', 'call 17')]).toEqual([[], left]);
  });

  it.each([
    ['sends what it held up and leaves', true],
    ['stays', false],
  ])('asks about what the server fails to take, and %s', async (_, answer) => {
    trial.hold('Task', { Nr: 17, Id: 'C-17' });
    // Two wait and two are held up, so the numbers match and the service asks about the loss
    // instead of showing the alert.
    Object.assign(device, { requests: ['MobileRegisterService', 'MobileSendTimeStamp'], numOfHeldUp: 2 });
    yesNo.mockResolvedValue(answer);
    giveUp.mockImplementation(() => device.requests.shift());
    // The first run finds 2 requests and changes nothing. After a yes, giveUp takes one away, the
    // second run finds 1 and empties the queue, and the logout goes through. After a no there is
    // no second run and both stay.
    proceed.mockImplementation(() => {
      // What isn't set aside gets through.
      if (device.requests.length === 1) device.requests = [];
      setTimeout(() => tell('idle'));
    });
    const logout = TestBed.inject(DoLogoutService).logout();
    await vi.advanceTimersByTimeAsync(10);
    expect([await logout, device.requests.length, deleteAll.mock.calls.length]).toEqual(
      answer ? [true, 0, 1] : [false, 2, 0],
    );
    // The request that was set aside holds just the number 17; the question names the call by the
    // Id of the task with that number.
    expect(yesNo.mock.calls[0][1].details.join()).toContain('C-17');
    expect(alert).not.toHaveBeenCalled();
  });

  it.each<[string, () => void]>([
    ['fails', () => tell('fail')],
    ['says nothing for 5 seconds a request', () => void vi.advanceTimersByTimeAsync(10_000)],
  ])('keeps the login, and the work, when the queue %s', async (_, end) => {
    // Two requests give a patience of 2 × 5000 = 10,000 ms, which is what the silent case lets
    // pass. None is held up, so 2 differs from 0 and the alert comes instead of a question.
    device.requests = ['MobileSetCallState', 'MobileSetCallState'];
    proceed.mockImplementation(() => setTimeout(end));
    const run = trial.run(DoLogoutService);
    await vi.advanceTimersByTimeAsync(10);
    await run;
    expect(alert).toHaveBeenCalledWith('logout_sending_pending_requests_failed', 'global_title_warning');
    // Success: false comes from run, which finishes its step when logout returns false; that is
    // why this test runs the step and doesn't call logout directly.
    expect([deleteAll.mock.calls, trial.output]).toEqual([[], { Success: false }]);
  });
});
