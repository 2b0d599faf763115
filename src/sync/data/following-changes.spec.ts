import { TestBed } from '@angular/core/testing';
import { Store } from '@ngxs/store';
import { skip, take } from 'rxjs';
import { betweenActions } from '../../state/between-actions';
import { selectEntityById } from '../../state/entities/entities.selectors';
import { ModelServer } from '../queue/trials/model-server.fixture';
import { Phone } from '../queue/trials/phone.fixture';
import { pass, seconds, useRealTime, useVirtualTime } from '../queue/trials/virtual-time.fixture';

describe('changes that follow another one', () => {
  let server: ModelServer;
  let phone: Phone;

  beforeEach(async () => {
    useVirtualTime();
    server = new ModelServer();
    server.put('Task', 5, { Comment: '', Info: '', PaymentTotalAmount: 0 });
    server.put('Task', 6, { Comment: '' });
    phone = new Phone(server);
    await phone.startAnew();
  });

  afterEach(() => {
    phone.kill();
    useRealTime();
  });

  const otherCall = () => TestBed.inject(Store).select(selectEntityById('Task', 6)).pipe(skip(1));

  it('all reach the device and the server, several of one record too', async () => {
    const changed = otherCall().pipe(betweenActions());
    changed.subscribe(() => phone.data.updateAndWrite('Task', 5, { PaymentTotalAmount: 1450.1 }));
    changed.subscribe(() => phone.data.updateAndWrite('Task', 5, { Info: 'Paid' }));
    phone.data.update('Task', 6, { Comment: 'Key' });
    await pass(seconds(1));
    const both = { PaymentTotalAmount: 1450.1, Info: 'Paid' };
    expect(phone.call(5)).toMatchObject(both);
    server.decideFate = () => 'offline';
    await phone.startAnew();
    expect(phone.call(5)).toMatchObject(both);
    server.decideFate = () => 0;
    void phone.queue.forceSync();
    await pass(seconds(3));
    expect(server.entities['Task'][5]).toMatchObject(both);
  });

  it('keep each other’s fields on the device, even where one is made while the other is told of', async () => {
    const same = TestBed.inject(Store).select(selectEntityById('Task', 5)).pipe(skip(1), take(1));
    same.subscribe(() => phone.data.updateAndWrite('Task', 5, { Info: 'Paid' }));
    phone.data.updateAndWrite('Task', 5, { Comment: 'Key' });
    await pass(seconds(1));
    server.decideFate = () => 'offline';
    await phone.startAnew();
    expect(phone.call(5)).toMatchObject({ Comment: 'Key', Info: 'Paid' });
  });

  it('give the new record even while the other one is told of', () => {
    const given: unknown[] = [];
    otherCall().subscribe(() => given.push(phone.data.updateAndGetById('Task', 5, { Info: 'Paid' })));
    phone.data.update('Task', 6, { Comment: 'Key' });
    expect(given).toEqual([expect.objectContaining({ Nr: 5, Info: 'Paid' })]);
  });
});
