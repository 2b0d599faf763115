import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular';
import { FinishActivity, StartProcess } from '../../state/oxel/oxel-engine.actions';
import { selectCurrentOverlayActivity } from '../../state/oxel/overlay.selectors';
import { selectOxelState } from '../../state/oxel/oxel.selectors';
import { processOf, workflowOf } from '../operators/workflow.fixture';
import { RunningEngine } from '../running-engine.fixture';
import { DYNAMIC_COMPONENT_MANIFESTS } from './dynamic-component-manifest';
import { OverlayProcessComponent } from './overlay-process.component';
import { UserTaskBaseComponent } from './user-task-base.component';

@Component({
  selector: 'oxel-test-task',
  template: '{{ oxelActivity()?.id }}',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class TaskComponent extends UserTaskBaseComponent {}

it('shows the process of a message while there is something to do in it, and leaves the one below alone', async () => {
  localStorage.clear();
  const engine = new RunningEngine(provideIonicAngular({ animated: false }), {
    provide: DYNAMIC_COMPONENT_MANIFESTS,
    useValue: [{ componentId: 'confirmation', loadComponent: async () => TaskComponent }],
  });
  const lines = `Start > User_A > End
                 Start_Message > User_News > Catch > User_Later > End_2`;
  engine.run(workflowOf(processOf('Process_Day', { impl: 'root-process' }, lines)));
  const fixture = TestBed.createComponent(OverlayProcessComponent);
  document.body.append(fixture.nativeElement);
  await fixture.whenStable();
  const shown = () => document.querySelector('ion-modal oxel-test-task')?.textContent;
  expect(shown()).toBeUndefined();

  const parentGuid = engine.store.selectSnapshot(selectOxelState).currentProcess;
  engine.store.dispatch(new StartProcess({ id: 'Process_Day', startEventId: 'Start_Message', parentGuid }));
  await vi.waitFor(() => expect(shown()).toBe('User_News'));

  const finish = () =>
    engine.store.dispatch(
      new FinishActivity(engine.store.selectSnapshot(selectCurrentOverlayActivity)!.guid),
    );
  finish();
  await vi.waitFor(() => expect(shown()).toBeUndefined());
  finish();
  await vi.waitFor(() => expect(shown()).toBe('User_Later'));
  finish();
  await vi.waitFor(() => expect(shown()).toBeUndefined());
  expect(engine.at).toBe('User_A');
});
