import type { QueueEntry } from '../../../sync/queue/request-queue-item';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { MaterialBookingService } from './material-booking.service';
import { MaterialOrderService } from './material-order.service';
import { MaterialRequests } from './material-requests';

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
