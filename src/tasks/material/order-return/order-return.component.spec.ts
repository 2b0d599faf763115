import { act, DeliveryTrial } from '../articles/delivery-trial.fixture';
import { OrderReturnComponent } from './order-return.component';

interface Entry {
  readonly Purchase: { readonly NR: number };
  readonly OrderReturnsReasons: readonly { readonly NR: number }[];
}

it('offers each order the reasons that suit it, and writes only to that order', async () => {
  const trial = new DeliveryTrial();
  trial.tasks.hold('Purchase', { NR: 1, USERFIELD1: 'cold' }, { NR: 3, USERFIELD1: 'dry' });
  trial.tasks.hold('Task2Purchase', { NR: 3, TaskNr: 17, PurchaseNr: 3 });
  trial.tasks.hold('OrderReturnsReason', { NR: 7, ID: 'cold' }, { NR: 8, ID: 'dry' });
  const field = (e: string, p: string) => ({ _type: 'PROPERTY_VALUE', e, p });
  const returnReasonFilter = {
    _type: 'BINARY',
    bin: '==',
    l: field('OrderReturnsReason', 'ID'),
    r: field('Purchase', 'USERFIELD1'),
  };
  const screen = await trial.reach({ returnReasonFilter }).open(OrderReturnComponent);
  const { purchases } = screen.componentInstance as unknown as { purchases(): readonly Entry[] };
  const offers = purchases().map(({ Purchase, OrderReturnsReasons: [reason] }) => [Purchase.NR, reason.NR]);
  expect(offers).toEqual([
    [1, 7],
    [3, 8],
  ]);

  const reasons = () => [1, 3].map((nr) => trial.tasks.record('Purchase', nr)?.ReturnsReason);
  await act(screen, 'onReasonChange', 3, { detail: { value: 8 } });
  expect(reasons()).toEqual([undefined, 8]);
  await act(screen, 'onReasonChange', 3, { detail: { value: -1 } });
  expect(reasons()).toEqual([undefined, 0]);
});
