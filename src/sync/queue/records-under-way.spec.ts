import type { QueueEntry } from './request-queue-item';
import { recordsUnderWay } from './records-under-way';

function entryOf(ws: string, localChanges: object): QueueEntry {
  return { index: 1, item: { ws, localChanges } as QueueEntry['item'] };
}

it('names the records that requests of the same service carry', () => {
  const requests = [
    entryOf('MobileMaterialBooking', { MaterialPosting: { '-1': {}, '-2': {} }, Task: { '5': {} } }),
    entryOf('MobileMaterialBooking', { MaterialPosting: { '-3': {} } }),
    entryOf('MobileMaterialOrder', { MaterialPosting: { '-4': {} } }),
    entryOf('MobileMaterialBooking', {}),
  ];
  const ids = recordsUnderWay(requests, 'MobileMaterialBooking', 'MaterialPosting');
  expect([...ids]).toEqual(['-1', '-2', '-3']);
});
