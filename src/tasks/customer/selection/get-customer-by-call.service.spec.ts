/*
 * Runs GetCustomerByCallService on a call that names customer 3, once with that customer on the
 * device and once without, and compares the active customer and the output of the step.
 */
import { selectActiveId } from '../../../state/entities/entities.selectors';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { GetCustomerByCallService } from './get-customer-by-call.service';

const activeId = ({ engine }: TaskTrial, name: string) => engine.store.selectSnapshot(selectActiveId(name));

it('turns to the customer of the call', async () => {
  const trial = new TaskTrial().hold('Task', { Nr: 17, CustomerNr: 3 }).hold('Customer', { Nr: 3 }).reach();
  await trial.run(GetCustomerByCallService);
  expect([activeId(trial, 'Customer'), trial.output]).toEqual([3, { Customer: { Nr: 3 } }]);
});

// The number 3 leads to no record here: the step still finishes, with an empty output and no
// active customer.
it('goes on for a call without a known customer', async () => {
  const trial = new TaskTrial().hold('Task', { Nr: 17, CustomerNr: 3 }).reach();
  await trial.run(GetCustomerByCallService);
  expect([activeId(trial, 'Customer'), trial.output]).toEqual([null, {}]);
});
