import { importProvidersFrom, provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { addHours, startOfTomorrow } from 'date-fns';
import { of } from 'rxjs';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { selectCurrentActivity, selectTaskOutputFor } from '../../../state/oxel/activity.selectors';
import type { WorkflowConfigs } from '../../../state/oxel/definitions/workflow-definitions';
import { StartProcess } from '../../../state/oxel/oxel-engine.actions';
import { selectOxelState } from '../../../state/oxel/oxel.selectors';
import { CallCreateComponent } from './call-create.component';
import { CreateCallService } from './create-call.service';

const createCall = vi.fn();
const yesNo = vi.fn();
const withQuestion = { finishQuery: [{ lang: 'en', text: 'Go there now?' }] };

/** A new call for customer 1042. */
async function open(configs?: WorkflowConfigs) {
  const { engine } = new TaskTrial(
    provideZonelessChangeDetection(),
    importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
    { provide: CreateCallService, useValue: { createCall, loadTaskTypes: () => of([]) } },
    { provide: ModalController, useValue: {} },
    { provide: AlertService, useValue: { yesNo } },
  );
  const customer = processOf(
    'Sub_Customer',
    { impl: 'customer-base-process' },
    'Start > User_New > User_Next > End',
  );
  const newCall = { ...customer.flowElements!['User_New'], configs };
  engine.run(
    workflowOf(
      processOf(
        'Process_Day',
        { impl: 'root-process' },
        'Start > User_List > CallTask_A:Sub_Customer > End\nStart_Message > User_Urgent > End_Urgent',
      ),
      { ...customer, flowElements: { ...customer.flowElements, User_New: newCall } },
    ),
  );
  engine.finish({ Type: 'CustomerListOutput' }, 1042);
  const { guid, parentGuid } = engine.store.selectSnapshot(selectCurrentActivity())!;
  const createScreen = () => {
    const screen = TestBed.createComponent(CallCreateComponent);
    const show = () =>
      screen.componentRef.setInput('currentActivity', { guid, parentGuid, impl: 'call-create' });
    show();
    return { screen, show };
  };
  const { screen, show } = createScreen();
  await screen.whenStable();
  const save = () => screen.nativeElement.querySelector('form').dispatchEvent(new Event('submit'));
  const restart = async () => {
    screen.destroy();
    const next = createScreen().screen;
    await next.whenStable();
    return next.nativeElement as HTMLElement;
  };
  return { engine, element: screen.nativeElement as HTMLElement, show, save, restart };
}

it('makes the call for the customer of the process, also before his record is there again, and from today on', async () => {
  createCall.mockResolvedValue({ success: false });
  const { save } = await open();
  // The form has lain open overnight.
  const tomorrow = startOfTomorrow();
  vi.useFakeTimers({ toFake: ['Date'], now: addHours(tomorrow, 8) });
  save();
  expect(createCall).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ customerNr: 1042, dateFrom: tomorrow, dateTo: tomorrow }),
  );
  vi.useRealTimers();
});

it('goes on with the new call also when the technician has looked at an earlier step meanwhile', async () => {
  const { engine, show, save } = await open();
  createCall.mockImplementation(async () => {
    show();
    return { success: true, taskId: 4711 };
  });
  save();
  await vi.waitFor(() => expect(engine.at).toBe('User_Next'));
});

it('goes on with the new call when the application has ended at the question about it', async () => {
  const { engine, save, restart } = await open(withQuestion);
  createCall.mockResolvedValue({ success: true, taskId: 4711 });
  yesNo.mockReturnValueOnce(new Promise(() => undefined)).mockResolvedValueOnce(false);
  save();
  await vi.waitFor(() => expect(yesNo).toHaveBeenCalledOnce());
  await restart();
  await vi.waitFor(() => expect(engine.at).toBe('User_Next'));
  expect(engine.store.selectSnapshot(selectTaskOutputFor())).toMatchObject({ Id: 'no_button', CallId: 4711 });
  // He may look back at the form.
  await restart();
  expect(yesNo).toHaveBeenCalledTimes(2);
});

it('asks about the new call behind an urgent one that has come while the office answered', async () => {
  const { engine, save } = await open(withQuestion);
  yesNo.mockReset().mockResolvedValue(true);
  createCall.mockImplementation(async () => {
    const parentGuid = engine.store.selectSnapshot(selectOxelState).currentProcess;
    engine.store.dispatch(new StartProcess({ id: 'Process_Day', startEventId: 'Start_Message', parentGuid }));
    return { success: true, taskId: 4711 };
  });
  save();
  await new Promise((resolve) => setTimeout(resolve));
  expect([engine.at, yesNo.mock.calls.length]).toEqual(['User_Urgent', 0]);
  engine.finish();
  await vi.waitFor(() => expect(engine.at).toBe('User_Next'));
  expect(yesNo).toHaveBeenCalledOnce();
});

it('keeps nothing of a call that he has thought better of', async () => {
  const { engine, element, restart } = await open();
  const comment = (page: HTMLElement) => page.querySelector('ion-textarea')!;
  comment(element).dispatchEvent(new CustomEvent('ionInput', { detail: { value: 'Come again in May' } }));
  const again = await restart();
  expect(comment(again)).toHaveProperty('value', 'Come again in May');
  again.querySelector('[data-test-id="call-create-close"]')!.dispatchEvent(new CustomEvent('buttonClick'));
  expect(engine.at).toBe('User_Next');
  expect(comment(await restart())).toHaveProperty('value', '');
});
