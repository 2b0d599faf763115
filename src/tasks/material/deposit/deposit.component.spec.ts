import { act, DeliveryTrial, settle } from '../articles/delivery-trial.fixture';
import { articleImageUrl } from './article-image-url';
import { DepositComponent } from './deposit.component';

const crate = { Article_Nr: 2 };

it('lists the first returnable position of each deposit article, and reckons what is taken back', async () => {
  const trial = new DeliveryTrial().deliver({ Article_Nr: 1 }, crate, crate);
  const depositTypes = ['MILK', 'CRATE', 'KEG'].map((articleId) => ({ articleId, pricePerUnit: 0.15 }));
  const screen = await trial.reach({ depositTypes }).open(DepositComponent);
  const { deposits } = screen.componentInstance as unknown as {
    deposits(): readonly { PurchasePackage: { NR: number } }[];
  };
  expect(deposits().map(({ PurchasePackage }) => PurchasePackage.NR)).toEqual([2]);
  await act(screen, 'changeDepositQuantity', { dataId: '2', actualAmount: 7 });
  expect(trial.package(2)).toMatchObject({ ActualQuantity: 7, DepositPricePerUnit: 0.15, TotalPrice: 1.05 });
  await act(screen, 'changeDepositQuantity', { dataId: '99', actualAmount: 7 });
});

it('leaves a price alone that the server goes on keeping', async () => {
  const trial = new DeliveryTrial().deliver({ ...crate, DepositPricePerUnit: 0.1 });
  const depositTypes = [{ articleId: 'CRATE', pricePerUnit: 0.15 }];
  const screen = await trial.reach({ depositTypes }).open(DepositComponent);
  expect(trial.package(1)?.DepositPricePerUnit).toBe(0.15);
  trial.deliver({ ...crate, DepositPricePerUnit: 0.1 });
  await settle(screen);
  expect(trial.package(1)?.DepositPricePerUnit).toBe(0.1);
});

it.each([
  [{ imageDir: 'pictures/small', imageFileExt: 'png' }, 'A/../1', 'http://x/pictures/small/A%2F..%2F1.png'],
  [{ imageDir: 'pictures' }, 'A1', null],
  [{ imageDir: 'pictures', imageFileExt: 'png' }, undefined, null],
])('with %j the picture of %j is %j', (config, id, url) => {
  expect(articleImageUrl('http://x/', config, id)).toBe(url);
});
