import type { QueueEntry } from '../../../sync/queue/request-queue-item';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { MaterialBookingService } from './material-booking.service';
import { MaterialOrderService } from './material-order.service';

const queued = (ws: string, localChanges: object): QueueEntry => ({
  index: 1,
  item: { ws, localChanges, body: '' } as QueueEntry['item'],
});

describe('The operations that send material', () => {
  let trial: TaskTrial;
  const sentRecords = (entityName: string) =>
    trial.sent.flatMap(({ localChanges }) => Object.keys(localChanges?.[entityName] ?? {}));

  beforeEach(() => {
    trial = new TaskTrial().hold('Task', { Nr: 17 });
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
    expect(sentRecords('MaterialPosting')).toEqual(['-1']);
    expect(trial.isFinished).toBe(true);
  });

  it('orders what is new on every call, once', async () => {
    trial.hold('MaterialOrder', { NR: -1, TaskNr: 17 }, { NR: -2, TaskNr: 18 }, { NR: -3 }, { NR: 12 });
    trial.queue.push(queued('MobileMaterialOrder', { MaterialOrder: { '-3': {} } }));
    await trial.reach().run(MaterialOrderService);
    expect(sentRecords('MaterialOrder')).toEqual(['-1', '-2']);
  });
});
