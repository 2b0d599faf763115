/*
 * Runs the call screen on an engine with a small workflow of day, tour and call, and checks the
 * title, the steps that have screens, the payable total and the messages about refused requests.
 * openCall starts the workflow, stores two calls, chooses number 17 and creates the component for
 * the process that is then current. Alerts are collected in dialogs instead of being shown, and
 * upsert records what would be written. After a change that has to reach the screen, a test awaits
 * settle before it looks.
 */
import { ChangeDetectionStrategy, Component, input, provideZonelessChangeDetection } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import type { Task } from '../../../core/entities/entity-types';
import type { ActivityAnnouncement, HostedScreen } from '../../../engine/hosting/activity-announcement';
import { DYNAMIC_COMPONENT_MANIFESTS } from '../../../engine/hosting/dynamic-component-manifest';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { RunningEngine } from '../../../engine/running-engine.fixture';
import { AlertService, type TranslatedAlertOptions } from '../../../platform/dialogs/alert.service';
import { CreateOrReplace, Update } from '../../../state/entities/entities.actions';
import { selectEntityById } from '../../../state/entities/entities.selectors';
import type { WorkflowConfigs } from '../../../state/oxel/definitions/workflow-definitions';
import { selectCurrentProcess, selectProcessTitle } from '../../../state/oxel/oxel.selectors';
import { TaskRequestError } from '../../../sync/answers/request-error.actions';
import { DataService } from '../../../sync/data/data.service';
import { WebServiceResultCode as Code } from '../../../sync/messages/web-service-result-code';
import { CallProcessComponent } from './call-process.component';

@Component({
  selector: 'oxel-test-step',
  template: '{{ currentActivity()?.guid }}',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class StepComponent implements HostedScreen {
  readonly currentActivity = input<ActivityAnnouncement>();
}

/**
 * An alert as it was asked for. pressOk runs the handler of its first button.
 */
interface Dialog {
  readonly message: string;
  readonly header?: unknown;
  readonly pressOk: () => void;
}

let engine: RunningEngine;
let screen: ComponentFixture<CallProcessComponent>;
const dialogs: Dialog[] = [];
const upsert = vi.fn();

beforeEach(() => {
  // Nothing that an earlier test has stored may be there when the new engine starts.
  localStorage.clear();
  // Emptied in place, because the alert double pushes into this same array.
  dialogs.length = 0;
  engine = new RunningEngine(
    provideZonelessChangeDetection(),
    {
      provide: DYNAMIC_COMPONENT_MANIFESTS,
      useValue: ['confirmation', 'container-process', 'call-process'].map((componentId) => ({
        componentId,
        // One component serves all ids, since the tests count screens and do not care what they
        // show.
        loadComponent: async () => StepComponent,
      })),
    },
    {
      provide: DataService,
      useValue: { registerEntities: vi.fn(), reportAppStart: vi.fn(), upsert },
    },
    {
      provide: AlertService,
      useValue: {
        // The handler waits for pressOk, so a test decides when the technician answers, or whether
        // he does.
        show: async (message: string, { header, buttons }: TranslatedAlertOptions) =>
          dialogs.push({ message, header, pressOk: () => void buttons?.[0].handler?.({}) }),
      },
    },
  );
});

/** Opens the first call of the list. */
async function openCall(configs: WorkflowConfigs = {}, call: Partial<Task> = {}): Promise<void> {
  // The cancel path of the tour leads from the call back to User_List, which is where the tests
  // that leave a call expect the engine. The call has five user steps, enough to move on by three
  // and still have one ahead.
  engine.run(
    workflowOf(
      processOf('Process_Day', { impl: 'root-process' }, 'Start > Call_Tour:Sub_Tour > End'),
      processOf(
        'Sub_Tour',
        { impl: 'tour-process' },
        'Start > User_List > CallTask:Sub_Call > End\nCancel@CallTask > User_List',
      ),
      processOf(
        'Sub_Call',
        { impl: 'call-process', configs },
        'Start > User_A > User_B > User_C > User_D > User_E > End',
      ),
    ),
  );
  // Number 18 is there as a call that is not at hand, for the refusals that concern another one.
  engine.store.dispatch(new CreateOrReplace('Task', [{ Nr: 17, Id: 'C-17', ...call }, { Nr: 18 }]));
  engine.choose(17);
  // Read after the choice, when the current process is that of the call and no longer that of the
  // tour.
  const { guid, parentGuid } = engine.store.selectSnapshot(selectCurrentProcess())!;
  screen = TestBed.createComponent(CallProcessComponent);
  screen.componentRef.setInput('currentActivity', { guid, parentGuid, impl: 'call-process' });
  await settle();
}

/**
 * The timeout lets promises and short timers run out that Angular does not wait for, such as the
 * loading of a step's component. The second wait covers the rendering that they cause.
 */
async function settle(): Promise<void> {
  await screen.whenStable();
  await new Promise((resolve) => setTimeout(resolve, 5));
  await screen.whenStable();
}

/**
 * A function, so that each check reads the record as it stands at that moment.
 */
const call = () => engine.store.selectSnapshot(selectEntityById('Task', 17));

it('names the process after its call', async () => {
  await openCall();
  expect(engine.store.selectSnapshot(selectProcessTitle)).toBe('C-17');
  // A configured title takes the place of the default, which is the Id of the call.
  await openCall({ customTitle: [{ lang: 'de', text: 'Auftrag {{Task.Nr}}' }] });
  expect(engine.store.selectSnapshot(selectProcessTitle)).toBe('Auftrag 17');
});

it('makes screens for the steps that were looked at, and gives up those far behind', async () => {
  await openCall();
  // One mark for each step: the number of screens in it, and a star if it is not inert, which
  // holds for the current step alone.
  const made = () =>
    [...screen.nativeElement.querySelectorAll('.step')].map(
      (step: HTMLElement) => `${step.querySelectorAll('oxel-test-step').length}${step.inert ? '' : '*'}`,
    );
  expect(made()).toEqual(['1*', '0', '0', '0', '0']);
  for (let step = 0; step < 3; step++) {
    engine.finish();
    await settle();
  }
  // The current index is 3 and two steps back are kept, so index 1 is the first that has a screen
  // (3 - 2 = 1) and index 0 has lost its own. Index 4 has none yet, because it was never visible.
  expect(made()).toEqual(['0', '1', '1', '1*', '0']);
});

describe('what the customer has to pay', () => {
  // The stored total is 5. "19.999" is rounded to 20, while "1.234,50" and "nothing" do not give a
  // number, so nothing is written and the 5 stays.
  it.each<[string, number | undefined]>([
    ['12.5 EUR', 12.5],
    ['12,50', 12.5],
    ['19.999', 20],
    ['1.234,50', 5],
    ['nothing', 5],
  ])('%j', async (Comment, total) => {
    await openCall({ paymentTotalAmountCalc: '{{Task.Comment}}' }, { Comment, PaymentTotalAmount: 5 });
    expect(call()?.PaymentTotalAmount).toBe(total);
  });

  it('follows the records, however the amounts are written in the language', async () => {
    // The template reads the same field that its result is written to. 1234.567 is stored as
    // 1234.57, which comes back as input, equals the stored amount and so ends the circle.
    await openCall(
      { paymentTotalAmountCalc: '{{Task.PaymentTotalAmount}}' },
      { PaymentTotalAmount: 1234.567 },
    );
    expect(call()?.PaymentTotalAmount).toBe(1234.57);
    // A change from outside starts the calculation again: 2000.001 is rounded and written back as
    // 2000.
    engine.store.dispatch(new Update('Task', 17, { PaymentTotalAmount: 2000.001 }));
    await settle();
    expect(call()?.PaymentTotalAmount).toBe(2000);
    const written = [expect.objectContaining({ Nr: 17, PaymentTotalAmount: 2000 })];
    expect(upsert).toHaveBeenLastCalledWith('Task', written, ['PaymentTotalAmount'], undefined);
  });
});

describe('when the server refuses the state of a call', () => {
  // Without a request guid no refusal counts as a repeat, so each one is judged by its call and
  // code alone.
  const refuse = (call: number, code: number, request?: string) =>
    engine.store.dispatch(new TaskRequestError('MobileSetCallState', call, code, request));
  // Cuts off the common start of the message keys, so that the expectations hold only what
  // differs.
  const told = () => dialogs.map(({ message }) => message.replace('callprocess_taskerror_', ''));

  beforeEach(() => openCall());

  // Call 17 is the active one. A refusal for 18 is dropped, unless the code says that there is no
  // tour, which stops the work on any call.
  it.each<[string, number, number, string[]]>([
    ['the call at hand', 17, Code.AuftragNichtGefunden, ['activecallchanged']],
    ['a call of someone else', 17, Code.RueckmeldungAuftragFalscherMitarbeiter, ['scheduled_other_engineer']],
    ['another call', 18, Code.AuftragNichtGefunden, []],
    ['any call without a tour', 18, Code.KeineTourverfuegbar, ['no_tour_available']],
    ['a code that says nothing to technicians', 17, Code.AuftragStatusZuHoch, []],
  ])('%s', (_, nr, code, messages) => {
    refuse(nr, code);
    expect(told()).toEqual(messages);
  });

  it('is silent about the queue’s repeat of a request, but not about the next one refused alike', () => {
    refuse(17, Code.WorkerHasAbsence, 'first');
    refuse(17, Code.WorkerHasAbsence, 'first');
    expect(told()).toEqual(['workerabsence']);
    refuse(17, Code.WorkerHasAbsence, 'second');
    expect(told()).toEqual(['workerabsence', 'workerabsence']);
    // OK cancels the call. Once 17 is chosen again, the next refusal is told too, which makes
    // three messages.
    dialogs[0].pressOk();
    expect(engine.at).toBe('User_List');
    engine.choose(17);
    refuse(17, Code.WorkerHasAbsence, 'third');
    expect(told()).toHaveLength(3);
  });

  it('leaves the call once, however many messages there are', () => {
    refuse(17, Code.WorkerHasAbsence);
    refuse(17, Code.AuftragNichtGefunden);
    // Both dialogs are open before either is answered. The second OK finds the process of the call
    // no longer active and cancels nothing; otherwise the tour would be left as well and the
    // engine would not stand at User_List.
    for (const { pressOk } of dialogs) pressOk();
    expect([dialogs.length, engine.at]).toEqual([2, 'User_List']);
  });

  it('closes what was opened in the call together with it', () => {
    // A bare element with a dismiss function stands for a dialog that was opened during the call.
    const catalogue = document.body.appendChild(document.createElement('ion-modal'));
    const dismiss = vi.fn();
    Object.assign(catalogue, { dismiss });
    refuse(17, Code.WorkerHasAbsence);
    // The message alone closes nothing; that happens only with OK.
    expect(dismiss).not.toHaveBeenCalled();
    dialogs[0].pressOk();
    expect(dismiss).toHaveBeenCalledOnce();
    // It was added to the body directly, so it would still be there for the tests that follow.
    catalogue.remove();
  });

  it('is silent when the call has been left', () => {
    refuse(17, Code.WorkerHasAbsence);
    dialogs[0].pressOk();
    // The guid of the process has left the active ones, so nobody listens to this refusal any
    // more.
    refuse(17, Code.AuftragNichtGefunden);
    expect(told()).toEqual(['workerabsence']);
  });
});
