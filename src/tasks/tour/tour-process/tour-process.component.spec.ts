import { provideZonelessChangeDetection } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { DYNAMIC_COMPONENT_MANIFESTS } from '../../../engine/hosting/dynamic-component-manifest';
import { processOf, workflowOf } from '../../../engine/operators/workflow.fixture';
import { RunningEngine } from '../../../engine/running-engine.fixture';
import { LocalizationFake } from '../../../expressions/services/services.fixture';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { selectCurrentProcess, selectProcessTitle } from '../../../state/oxel/oxel.selectors';
import { TourRequestError } from '../../../sync/answers/request-error.actions';
import { WebServiceResultCode as Code } from '../../../sync/messages/web-service-result-code';
import { TourProcessComponent } from './tour-process.component';

const alert = vi.fn();
let engine: RunningEngine;
let screen: ComponentFixture<TourProcessComponent>;

beforeEach(async () => {
  localStorage.clear();
  alert.mockReset();
  engine = new RunningEngine(
    provideZonelessChangeDetection(),
    { provide: AlertService, useValue: { alert } },
    { provide: DYNAMIC_COMPONENT_MANIFESTS, useValue: [{ componentId: 'container-process' }] },
  ).run(
    workflowOf(
      processOf('Process_Day', { impl: 'root-process' }, 'Start > Call_Tour:Sub_Tour > End'),
      processOf('Sub_Tour', { impl: 'tour-process' }, 'Start > Service_A > User_A > End'),
    ),
  );
  const { guid, parentGuid } = engine.store.selectSnapshot(selectCurrentProcess())!;
  screen = TestBed.createComponent(TourProcessComponent);
  screen.componentRef.setInput('currentActivity', { guid, parentGuid, impl: 'tour-process' });
  await screen.whenStable();
});

it('is titled in the language of the user', async () => {
  const localization = TestBed.inject(LocalizationService) as unknown as LocalizationFake;
  vi.spyOn(localization, 'translate').mockImplementation((key) => `${key} in ${localization.getLanguage()}`);
  localization.translationChanged.next('sk');
  await screen.whenStable();
  expect(engine.store.selectSnapshot(selectProcessTitle)).toBe('global_label_tour in sk');
});

it('tells that the technician counts as absent, and leaves other refusals to others', () => {
  const refuse = (code: number) => engine.store.dispatch(new TourRequestError('MobileSendTimeStamp', code));
  for (const code of [Code.WorkerHasAbsence, Code.PauseBegonnen]) refuse(code);
  expect(alert.mock.calls).toEqual([['callprocess_taskerror_workerabsence']]);
  screen.destroy();
  refuse(Code.WorkerHasAbsence);
  expect(alert).toHaveBeenCalledOnce();
});
