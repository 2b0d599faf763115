import type { QueueEntry } from '../../../sync/queue/request-queue-item';
import { serializeRequest } from '../../../sync/messages/request-body';
import { TaskTrial } from '../task-trial.fixture';
import { MaterialBookingService } from './material-booking.service';
import { MaterialOrderService } from './material-order.service';
import { MaterialRequests } from './material-requests';
import { RegisterServiceService } from './register-service.service';

const queued = (ws: string, localChanges: object, body = ''): QueueEntry => ({
  index: 1,
  item: { ws, localChanges, body } as QueueEntry['item'],
});

describe('The operations that send material', () => {
  const sendMaterialBookingRequests = vi.fn(async () => undefined);
  const sendMaterialOrderRequest = vi.fn();
  const materials = { sendMaterialBookingRequests, sendMaterialOrderRequest };
  let trial: TaskTrial;

  beforeEach(() => {
    vi.clearAllMocks();
    trial = new TaskTrial({ provide: MaterialRequests, useValue: materials }).hold('Task', { Nr: 17 });
  });

  it('books what is new on the call, once', async () => {
    const posting = { NR: -1, TaskNr: 17, Quantity: 2 };
    trial.hold(
      'MaterialPosting',
      posting,
      { ...posting, NR: -2 },
      { ...posting, NR: -3, Quantity: 0 },
      { ...posting, NR: -4, TaskNr: 18 },
      { ...posting, NR: 1200 },
    );
    trial.queue.push(queued('MobileMaterialBooking', { MaterialPosting: { '-2': {} } }));
    await trial.reach().run(MaterialBookingService);
    expect(sendMaterialBookingRequests.mock.calls).toEqual([[[posting]]]);
    expect(trial.isFinished).toBe(true);
  });

  it('orders what is new on every call, once', async () => {
    trial.hold('MaterialOrder', { NR: -1, TaskNr: 17 }, { NR: -2, TaskNr: 18 }, { NR: -3 }, { NR: 12 });
    trial.queue.push(queued('MobileMaterialOrder', { MaterialOrder: { '-3': {} } }));
    await trial.reach().run(MaterialOrderService);
    expect(sendMaterialOrderRequest.mock.calls.map(([{ NR }]) => NR)).toEqual([-1, -2]);
  });

  it('needs nobody to send nothing', async () => {
    const trial = new TaskTrial().reach();
    await trial.run(MaterialBookingService);
    expect(trial.isFinished).toBe(true);
  });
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

    await trial.run(RegisterServiceService);
    expect(trial.sent).toEqual([]);

    trial.hold('SCService2Call', { ...booking, PlannedAmount: 3 });
    await trial.run(RegisterServiceService);
    expect(trial.sent.map(({ request }) => request)).toMatchObject([{ Amount: 3 }]);
  });
});
