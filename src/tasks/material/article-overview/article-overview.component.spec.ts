import { TestBed } from '@angular/core/testing';
import { CurrencyPipe } from '../articles/currency.pipe';
import { act, DeliveryTrial } from '../articles/delivery-trial.fixture';
import { ArticleOverviewComponent } from './article-overview.component';

describe('ArticleOverviewComponent', () => {
  let trial: DeliveryTrial;
  const milk = {
    DeliverQuantity: 5,
    ActualQuantity: 5,
    PricePerDeliverUnit: 1.29,
    DepositPricePerUnit: 0.15,
  };
  const open = (selectReturnReason = true) =>
    trial
      .reach({ filterBy: { _type: 'TRUTHY_CHECK', v: 1 }, selectReturnReason })
      .open(ArticleOverviewComponent);
  const change = async (screen: Awaited<ReturnType<typeof open>>, actualAmount: number) => {
    await act(screen, 'handleAmountChange', { dataId: '1', actualAmount });
    const { ActualQuantity, TotalPrice, ReturnsReason } = trial.package(1)!;
    return [ActualQuantity, TotalPrice, ReturnsReason];
  };

  beforeEach(() => {
    trial = new DeliveryTrial().deliver(milk, milk);
    trial.tasks.hold('OrderReturnsReason', { NR: 7, Name: 'Damaged' }, { NR: 8, Name: 'Late' });
  });

  it('asks once why the customer keeps less, and forgets it when all of it stays', async () => {
    const screen = await open();
    trial.answer = 7;
    expect(await change(screen, 4)).toEqual([4, 5.76, 7]);
    expect(await change(screen, 3)).toEqual([3, 4.32, 7]);
    expect(trial.asked).toHaveLength(1);
    expect(await change(screen, 5)).toEqual([5, 7.2, 0]);
  });

  it('changes nothing when the question is closed without an answer', async () => {
    const screen = await open();
    trial.answer = undefined;
    expect(await change(screen, 4)).toEqual([5, undefined, undefined]);
  });

  it('asks nothing where the workflow wants no reason', async () => {
    expect(await change(await open(false), 4)).toEqual([4, 5.76, undefined]);
    expect(trial.asked).toEqual([]);
  });

  it('counts articles in the sum with the prices that stand beside them, before and after a change', async () => {
    const weighed = { DeliverQuantity: 1.5, PricePerDeliverUnit: 1.15 };
    trial = new DeliveryTrial().deliver(weighed, weighed);
    const price = '{{@reduce(PurchasePackage.groups, 0) => p}}{{ p.PurchasePackage.TotalPrice }}{{/reduce}}';
    const totalPriceRows = [{ label: 'Sum', price }];
    const filterBy = { _type: 'TRUTHY_CHECK', v: 1 };
    const screen = await trial.reach({ filterBy, totalPriceRows }).open(ArticleOverviewComponent);
    const sum = () =>
      (screen.componentInstance as unknown as { totalPriceRows(): { price: string }[] }).totalPriceRows();
    const shown = TestBed.runInInjectionContext(() => new CurrencyPipe()).transform(1.5 * 1.15);
    expect([shown, sum()[0].price]).toEqual(['1,73\u00a0€', '3,46\u00a0€']);
    await act(screen, 'handleAmountChange', { dataId: '1', actualAmount: 1.5 });
    expect(sum()[0].price).toBe('3,46\u00a0€');
  });

  it('refuses and takes back a whole group with one question', async () => {
    const screen = await open();
    trial.answer = 8;
    await act(screen, 'onResetGroup', [1, 2]);
    expect([1, 2].map((nr) => trial.package(nr))).toMatchObject([
      { ActualQuantity: 0, ReturnsReason: 8 },
      { ActualQuantity: 0, ReturnsReason: 8 },
    ]);
    await act(screen, 'onMax', [1, 2]);
    expect(trial.package(2)).toMatchObject({ ActualQuantity: 5, ReturnsReason: 0 });
    expect(trial.asked).toHaveLength(1);
  });
});
