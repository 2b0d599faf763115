import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { base64EncodeUtf8 } from '../../core/utility/files/base64';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { selectRootElements } from '../../state/oxel/oxel.selectors';
import { LoginSubject } from '../../sync/authentication/login-subject';
import { RequestService } from '../../sync/queue/request.service';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { RunningEngine } from '../running-engine.fixture';
import { WorkflowLanguage } from './workflow-language';

const workflowNamed = (name: string, label: string, steps: string) => {
  const day = processOf('Day', { name, impl: 'root-process' }, steps);
  const flowElements = { ...day.flowElements };
  flowElements['Start_Signal_Break'] = {
    ...flowElements['Start_Signal_Break'],
    parallelProcessConfig: { label, navOrder: 1 },
  };
  return workflowOf({ ...day, flowElements });
};
const steps = 'Start > User_A > End\nStart_Signal_Break > User_Break > End_Break';

it('follows the chosen language with the names of the workflow, once the server answers', async () => {
  const translationChanged = new BehaviorSubject('en');
  const executeRequest = vi.fn().mockResolvedValue({});
  const engine = new RunningEngine(
    { provide: LocalizationService, useValue: { translationChanged, getLanguage: () => 'de' } },
    { provide: RequestService, useValue: { executeRequest } },
  ).run(workflowNamed('Day', 'Break', steps));
  TestBed.inject(LoginSubject).next(true);
  TestBed.inject(WorkflowLanguage).follow();
  translationChanged.next('de');
  await vi.waitFor(() => expect(executeRequest).toHaveBeenCalledOnce());

  const rootElements = workflowNamed('Tag', 'Pause', `${steps}\nStart_Timer > User_New > End_New`);
  const Process = base64EncodeUtf8(JSON.stringify({ rootElements }));
  executeRequest.mockResolvedValue({ response: { Process } });
  await new Promise((resolve) => setTimeout(resolve));
  window.dispatchEvent(new Event('online'));
  await vi.waitFor(() =>
    expect(engine.store.selectSnapshot(selectRootElements)).toEqual(workflowNamed('Tag', 'Pause', steps)),
  );
  expect(engine.at).toBe('User_A');
});
