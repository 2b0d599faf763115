import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import type { PurchasePackage } from '../../../core/entities/entity-types';
import { EnumPackageHandlingState } from '../../../core/entities/enums/material/enum-package-handling-state';
import { BeginVisit } from '../../../state/call-process/call-process.actions';
import { ApplyWorkerChange, Update } from '../../../state/entities/entities.actions';
import { DraftDisk } from '../../../storage/drafts/draft-disk.fixture';
import { Drafts } from '../../../storage/drafts/drafts';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { BegunDeliveriesService } from '../records/begun-deliveries.service';
import { ArticleService } from './article.service';
import { CorrectedDeliveriesService } from './corrected-deliveries.service';
import { DeliveryTrial } from './delivery-trial.fixture';
import { priceOf } from './prices';

const crate = { Article_Nr: 2 };

describe('ArticleService', () => {
  let trial: DeliveryTrial;
  const service = () => TestBed.inject(ArticleService);
  const kept = () => [1, 2, 3].map((nr) => trial.package(nr)?.ActualQuantity);

  beforeEach(() => (trial = new DeliveryTrial()));

  it('lets the customer keep everything at first, and tells the server', () => {
    trial.deliver({ DeliverQuantity: 3, DeliverUnit: 'pc', PricePerDeliverUnit: 1.1 }, crate, {
      Article_Nr: 9,
    });
    trial.reach();
    service().initArticles('');
    expect(trial.package(1)).toMatchObject({ ActualQuantity: 3, ActualUnit: 'pc', TotalPrice: 3.3 });
    expect(kept()).toEqual([3, undefined, undefined]);
    expect(trial.tasks.dataService.sync).toHaveBeenCalledTimes(1);
  });

  it('waits for the types of the articles, without which it can’t tell what comes back', () => {
    trial.deliver({ DeliverQuantity: 3, Article_Nr: 3 }).reach();
    service().initArticles('');
    trial.tasks.hold('PurchaseArticle', { NR: 3, ID: 'BREAD', ArticleType_Nr: 1 });
    service().initArticles('');
    expect(trial.package(1)?.ActualQuantity).toBe(3);
  });

  it('leaves a delivery alone that was refused whole', () => {
    trial.deliver({ DeliverQuantity: 3 }).reach();
    service().initArticles('');
    trial.deliver({ DeliverQuantity: 3, ActualQuantity: 0 });
    service().initArticles('');
    expect(trial.package(1)?.ActualQuantity).toBe(0);
  });

  it('leaves it alone also after a logout', async () => {
    const disk = new DraftDisk();
    trial = new DeliveryTrial(disk.provider).deliver({ DeliverQuantity: 3 }).reach();
    const begin = async () => {
      await TestBed.inject(Drafts).ready;
      TestBed.inject(BegunDeliveriesService).init();
      service().initArticles('');
    };
    await begin();

    trial = new DeliveryTrial(disk.provider).deliver({ DeliverQuantity: 3, ActualQuantity: 0 }).reach();
    await begin();
    expect(trial.package(1)?.ActualQuantity).toBe(0);
  });

  it('leaves a delivery alone that has a quantity already', () => {
    trial.deliver({ DeliverQuantity: 3, ActualQuantity: 2 }, { DeliverQuantity: 5 }).reach();
    service().initArticles('');
    expect(trial.package(2)?.ActualQuantity).toBeUndefined();
    expect(trial.tasks.dataService.sync).not.toHaveBeenCalled();
  });

  it.each([
    ['left at the depot, until it is loaded after all', 'pickUpPackageHandlingState'],
    ['missing at the door, until it is found after all', 'deliveryPackageHandlingState'],
  ])('charges nothing that was %s', async (_, field) => {
    const { package_handling_status_missing: missing, package_handling_status_scanned: loaded } =
      EnumPackageHandlingState;
    const mark = async (nr: number, state: EnumPackageHandlingState) => {
      TestBed.inject(EntityDataService).draft('PurchasePackage', [nr], { [field]: state });
      await Promise.resolve();
    };
    trial.deliver({ DeliverQuantity: 3, PricePerDeliverUnit: 2 }, { DeliverQuantity: 4 }).reach();
    TestBed.inject(CorrectedDeliveriesService).init();
    await mark(2, missing);
    service().initArticles('');
    expect(kept()).toEqual([3, undefined, undefined]);
    await mark(2, loaded);
    await mark(1, missing);
    expect(kept()).toEqual([0, 4, undefined]);
    expect(trial.package(1)?.TotalPrice).toBe(0);
  });

  it.each([
    ['offers everything again to a customer who has refused it all', 0, [3, 4]],
    ['keeps what the customer has taken of it', 2, [2, 0]],
  ])('%s in the last visit', (_, ActualQuantity, expected) => {
    trial.deliver({ DeliverQuantity: 3 }, { DeliverQuantity: 4 }).reach();
    service().initArticles('');
    const { store } = trial.tasks.engine;
    store.dispatch(new Update('PurchasePackage', 1, { ActualQuantity, ReturnsReason: 7 }));
    store.dispatch(new Update('PurchasePackage', 2, { ActualQuantity: 0, ReturnsReason: 7 }));
    store.dispatch(new BeginVisit(17));
    service().initArticles('');
    expect(kept().slice(0, 2)).toEqual(expected);
  });

  describe('when the office corrects what was delivered', () => {
    /** The office tells of positions again, as a synchronisation brings them. */
    const correct = (...fields: Partial<PurchasePackage>[]) => {
      const items = fields.map((changes, at) => ({ ...trial.package(at + 1), NR: at + 1, ...changes }));
      trial.tasks.engine.store.dispatch(new ApplyWorkerChange({ PurchasePackage: { items } }));
      return Promise.resolve();
    };

    beforeEach(() => {
      trial.deliver({ DeliverQuantity: 3, PricePerDeliverUnit: 2 }, { ...crate, DeliverQuantity: 3 }).reach();
      service().initArticles('');
      TestBed.inject(CorrectedDeliveriesService).init();
    });

    it.each([
      ['nothing came after all', 3, 0, 0],
      ['more came', 3, 5, 5],
      ['less came than the technician left', 2, 1, 1],
      ['more came, of which he had left less', 2, 5, 2],
      ['more came of what was refused', 0, 5, 0],
    ])('the customer pays for what he keeps: %s', async (_, kept, DeliverQuantity, expected) => {
      trial.tasks.engine.store.dispatch(new Update('PurchasePackage', 1, { ActualQuantity: kept }));
      await correct({ DeliverQuantity });
      expect(trial.package(1)).toMatchObject({ ActualQuantity: expected });
      if (kept !== expected) expect(trial.package(1)?.TotalPrice).toBe(expected * 2);
    });

    it('the customer pays the new price for what he keeps', async () => {
      await correct({ PricePerDeliverUnit: 1.5 });
      expect(trial.package(1)).toMatchObject({ ActualQuantity: 3, TotalPrice: 4.5 });
    });

    it('keeps a new position whole, and leaves returned empties alone', async () => {
      await correct(
        {},
        { DeliverQuantity: 1, ActualQuantity: 2 },
        { PurchaseNr: 1, Article_Nr: 1, DeliverQuantity: 4 },
      );
      expect(kept()).toEqual([3, 2, 4]);
    });

    it('leaves a call alone that is done', async () => {
      trial.tasks.hold('Task', { Nr: 17, Status: 6 });
      await correct({ DeliverQuantity: 0 });
      expect(trial.package(1)?.ActualQuantity).toBe(3);
    });

    it('tells the server once, whatever it makes of it', async () => {
      await correct({ DeliverQuantity: 1 });
      const { upsert } = trial.tasks.dataService;
      upsert.mockClear();
      await correct({ ActualQuantity: 3 });
      expect(upsert).not.toHaveBeenCalled();
    });
  });

  it('gives returnable articles the worth that the workflow names first', () => {
    trial.deliver({ ...crate, DepositPricePerUnit: 0.2 }, { DepositPricePerUnit: 0.2 }).reach();
    const worth = (articleId: string, pricePerUnit: number) => ({ articleId, pricePerUnit });
    service().initDeposits([worth('CRATE', 0.25), worth('CRATE', 9), worth('MILK', 5)], '');
    service().initDeposits([worth('CRATE', 0)], '');
    expect([1, 2].map((nr) => trial.package(nr)?.DepositPricePerUnit)).toEqual([0.25, 0.2]);
    service().initDeposits([worth('CRATE', 0.25)], '');
    expect(trial.tasks.dataService.upsert).toHaveBeenCalledTimes(1);
  });

  const sum = '{{@reduce(PurchasePackage.groups, 0) => p}}{{ p.PurchasePackage.TotalPrice }}{{/reduce}}';
  it.each([
    [{ price: '-3.5' }, '-3,50\u00a0€', 'danger'],
    [{ price: '-3.5', color: 'success' }, '-3,50\u00a0€', 'success'],
    [{ price: '2.345' }, '2,35\u00a0€', undefined],
    [{ price: '-€5.00' }, '-€5.00', 'danger'],
    [{ price: sum }, '0,00\u00a0€', undefined],
    [{ price: '{{Task.PaymentTotalAmount}}' }, '129,90\u00a0€', undefined],
  ])('shows %j as %s', async (row, price, color) => {
    const sumOfNothing = [0.1, 0.2, -0.3].map((TotalPrice) => ({ TotalPrice }));
    trial.deliver(...sumOfNothing).reach({}, { PaymentTotalAmount: 129.9 });
    const [shown] = await firstValueFrom(service().getTotalPriceRows([{ label: 'Sum', ...row }], ''));
    expect(shown).toEqual({ label: 'Sum', price, color });
  });

  it('has no rows where the workflow names none', async () => {
    expect(await firstValueFrom(service().getTotalPriceRows(undefined, ''))).toEqual([]);
  });
});

it.each([
  [7, 0.15, 1.05],
  [1.5, 1.15, 1.73],
  [3, 1.1, 3.3],
  [0, 9.99, 0],
])('%d at %d cost %d', (quantity, price, total) => expect(priceOf(quantity, price)).toBe(total));
