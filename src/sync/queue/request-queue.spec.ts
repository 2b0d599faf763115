import { SyncContext } from '../../core/entities/sync-context';
import { ModelServer } from './trials/model-server.fixture';
import { Phone, request } from './trials/phone.fixture';
import { minutes, pass, seconds, sleep, useVirtualTime } from './trials/virtual-time.fixture';

describe('RequestQueue', () => {
  let server: ModelServer;
  let phone: Phone;

  beforeEach(() => {
    useVirtualTime();
    server = new ModelServer();
    phone = new Phone(server);
  });

  afterEach(() => vi.useRealTimers());

  /** A technician is at work: the application has started and synchronised once. */
  async function startDay(): Promise<void> {
    await phone.start();
    phone.queue.startPeriodicSync();
    await pass(seconds(2));
    server.received.length = 0;
  }

  it('synchronises a pending change before the report behind it, and once more behind both', async () => {
    await startDay();
    phone.change(5, { Comment: 'Key at the neighbour' });
    await phone.send('MobileSetCallState', { Task: { 5: { Status: 5 } } });
    await pass(seconds(30));
    expect(server.arrived).toEqual(['MobileData 1', 'MobileSetCallState 1', 'MobileData']);
    await pass(seconds(40));
    expect(server.arrived).toHaveLength(4);
  });
});
