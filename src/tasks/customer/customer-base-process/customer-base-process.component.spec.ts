import { provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DYNAMIC_COMPONENT_MANIFESTS } from '../../../engine/hosting/dynamic-component-manifest';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { selectCurrentProcess } from '../../../state/oxel/oxel.selectors';
import { CustomerBaseProcessComponent } from './customer-base-process.component';

it('stores the customer: after a restart without network, too, something may be entered for him', async () => {
  const trial = new TaskTrial(provideZonelessChangeDetection(), {
    provide: DYNAMIC_COMPONENT_MANIFESTS,
    useValue: [{ componentId: 'confirmation' }, { componentId: 'call-process' }],
  })
    .hold('Task', { Nr: 17, CustomerNr: 3 })
    .hold('Customer', { Nr: 3, ID: 'K-3', Name: 'Old theatre' })
    .reach();
  const { guid, id, impl, $type } = trial.engine.store.selectSnapshot(selectCurrentProcess())!;
  const screen = TestBed.createComponent(CustomerBaseProcessComponent);
  screen.componentRef.setInput('currentActivity', { guid, id, impl, $type });
  await screen.whenStable();
  const [entityName, stored] = trial.dataService.upsert.mock.lastCall!;
  expect([entityName, stored]).toEqual(['Customer', [{ Nr: 3, ID: 'K-3', Name: 'Old theatre' }]]);
  expect(trial.engine.store.selectSnapshot(selectCurrentProcess())?.title).toBe('K-3');
});
