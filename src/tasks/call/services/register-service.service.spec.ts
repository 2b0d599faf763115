import { serializeRequest } from '../../../sync/messages/request-body';
import type { QueueEntry } from '../../../sync/queue/request-queue-item';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { RegisterServiceService } from './register-service.service';

const queued = (ws: string, localChanges: object, body = ''): QueueEntry => ({
  index: 1,
  item: { ws, localChanges, body } as QueueEntry['item'],
});

describe('RegisterServiceService', () => {
  const start = new Date(2024, 2, 5, 9);
  const booking = { NR: -1, TaskNr: 17, ServiceNr: 3, PlannedAmount: 2, DurationSeconds: 600, Start: start };
  let trial: TaskTrial;

  function bookOn(ReportDurationConfig: number): void {
    trial = new TaskTrial().hold('Task', { Nr: 17, Id: 'C-17' });
    trial.hold('SCService', { NR: 3, Id: 'S3', ReportDurationConfig });
    trial.hold('SCService2Call', booking, { ...booking, NR: 5, PlannedAmount: 0 }).reach();
  }

  it.each([
    [0, {}],
    [1, { Duration: 600, Start: start }],
  ])('reports what was planned as done (duration setting %i)', async (setting, duration) => {
    bookOn(setting);
    await trial.run(RegisterServiceService);
    expect(trial.sent).toHaveLength(1);
    const [{ request, localChanges }] = trial.sent;
    const service = { CallNr: 17, CallID: 'C-17', ServiceNr: 3, ServiceID: 'S3', Amount: 2 };
    expect({ ...request }).toEqual({ ...service, ...duration });
    expect(localChanges).toEqual({ SCService2Call: { '-1': { ActualAmount: 2 } } });
    expect(trial.record('SCService2Call', -1)?.ActualAmount).toBe(2);
  });

  it('says nothing twice, but says what has changed', async () => {
    bookOn(0);
    await trial.run(RegisterServiceService);
    const [{ request, localChanges }] = trial.sent.splice(0);
    trial.queue.push(queued('MobileRegisterService', localChanges!, serializeRequest(request)));

    await trial.reach().run(RegisterServiceService);
    expect(trial.sent).toEqual([]);

    trial.hold('SCService2Call', { ...booking, PlannedAmount: 3 });
    await trial.reach().run(RegisterServiceService);
    const [changed] = trial.sent.splice(0);
    expect(changed.request).toMatchObject({ Amount: 3 });
    trial.queue.push(
      queued('MobileRegisterService', changed.localChanges!, serializeRequest(changed.request)),
    );

    trial.hold('SCService2Call', booking);
    await trial.reach().run(RegisterServiceService);
    expect(trial.sent.map(({ request }) => request)).toMatchObject([{ Amount: 2 }]);
  });
});
