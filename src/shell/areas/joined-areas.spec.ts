import { ServiceTaskBase } from '../../engine/service-tasks/service-task-base';
import { serviceTasks } from './joined-areas';

it('has an operation for every name that workflows use, and for the end of a call', async () => {
  const names = `complex-condition confirm-notification do-logout force-sync get-customer-by-call global-overlay
    launch-navigation load-call-by-id lock-previous-steps material-booking material-order needs-report
    register-service select-call select-tour send-data send-report-data send-timestamp set-call-state
    set-load-status settle-call third-party-system tour-break tracking-start tracking-stop write-show-file`;
  expect(serviceTasks.map(({ impl }) => impl)).toEqual(expect.arrayContaining(names.split(/\s+/)));
  const services = await Promise.all(serviceTasks.map(({ loadService }) => loadService()));
  expect(new Set(services).size).toBe(serviceTasks.length);
  for (const service of services) expect(service.prototype).toBeInstanceOf(ServiceTaskBase);
});
