import { importProvidersFrom, provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { addHours, startOfTomorrow } from 'date-fns';
import { of } from 'rxjs';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import { CallCreateComponent } from './call-create.component';
import { CreateCallService } from './create-call.service';

const createCall = vi.fn();

/** A new call for customer 1042. */
async function open() {
  const { engine } = new TaskTrial(
    provideZonelessChangeDetection(),
    importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
    { provide: CreateCallService, useValue: { createCall, loadTaskTypes: () => of([]) } },
    { provide: ModalController, useValue: {} },
  );
  engine.run(
    workflowOf(
      processOf('Process_Day', { impl: 'root-process' }, 'Start > User_List > CallTask_A:Sub_Customer > End'),
      processOf('Sub_Customer', { impl: 'customer-base-process' }, 'Start > User_New > User_Next > End'),
    ),
  );
  engine.finish({ Type: 'CustomerListOutput' }, 1042);
  const { guid, parentGuid } = engine.store.selectSnapshot(selectCurrentActivity())!;
  const screen = TestBed.createComponent(CallCreateComponent);
  const show = () =>
    screen.componentRef.setInput('currentActivity', { guid, parentGuid, impl: 'call-create' });
  show();
  await screen.whenStable();
  const save = () => screen.nativeElement.querySelector('form').dispatchEvent(new Event('submit'));
  return { engine, show, save };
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
