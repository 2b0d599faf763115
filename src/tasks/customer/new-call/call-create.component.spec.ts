import { importProvidersFrom, provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { addHours, startOfTomorrow } from 'date-fns';
import { of } from 'rxjs';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { ModalController } from '../../../platform/overlays/modal-controller';
import { selectCurrentActivity } from '../../../state/oxel/activity.selectors';
import { EncryptedSettings } from '../../../storage/encrypted-settings';
import { CallCreateComponent } from './call-create.component';
import { CreateCallService } from './create-call.service';

it('makes the call for the customer of the process, also before his record is there again, and from today on', async () => {
  const createCall = vi.fn(async () => ({ success: false }));
  const { engine } = new TaskTrial(
    provideZonelessChangeDetection(),
    importProvidersFrom(TranslocoTestingModule.forRoot({ langs: {} })),
    { provide: CreateCallService, useValue: { createCall, loadTaskTypes: () => of([]) } },
    { provide: EncryptedSettings, useValue: { keep: async () => undefined } },
    { provide: ModalController, useValue: {} },
  );
  engine.run(
    workflowOf(
      processOf('Process_Day', { impl: 'root-process' }, 'Start > User_List > CallTask_A:Sub_Customer > End'),
      processOf('Sub_Customer', { impl: 'customer-base-process' }, 'Start > User_New > End'),
    ),
  );
  engine.finish({ Type: 'CustomerListOutput' }, 1042);
  const { guid, parentGuid } = engine.store.selectSnapshot(selectCurrentActivity())!;
  const screen = TestBed.createComponent(CallCreateComponent);
  screen.componentRef.setInput('currentActivity', { guid, parentGuid, impl: 'call-create' });
  await screen.whenStable();
  // The form has lain open overnight.
  const tomorrow = startOfTomorrow();
  vi.useFakeTimers({ toFake: ['Date'], now: addHours(tomorrow, 8) });
  screen.nativeElement.querySelector('form').dispatchEvent(new Event('submit'));
  expect(createCall).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ customerNr: 1042, dateFrom: tomorrow, dateTo: tomorrow }),
  );
  vi.useRealTimers();
});
