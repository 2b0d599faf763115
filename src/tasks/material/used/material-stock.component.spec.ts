import { TestBed } from '@angular/core/testing';
import { TranslocoService } from '@jsverse/transloco';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { act, DeliveryTrial } from '../articles/delivery-trial.fixture';
import { MaterialStockComponent } from './material-stock.component';

const posting = (NR: number, MaterialMaster: number) => ({ NR, MaterialMaster, TaskNr: 17, Quantity: 1 });
const pump = posting(-1, 1);
const valve = posting(-2, 2);
const screws = posting(-3, 3);

it.each([
  ['the booking that was tapped', 'open', { EnableItemClick: true, MaterialPosting: pump }, pump],
  ['the latest piece with a serial number', 'leadOn', { output: { Id: 'next' } }, valve],
])('the steps behind, in the same process, are about %s', async (_, way, input, meant) => {
  const trial = new DeliveryTrial().reach();
  trial.tasks
    .hold('MaterialMaster', { NR: 1, HasSerialNumber: true }, { NR: 2, HasSerialNumber: true }, { NR: 3 })
    .hold('MaterialPosting', posting(7, 2), pump, valve, screws);
  const screen = await trial.open(MaterialStockComponent);
  const { parentGuid } = screen.componentInstance;
  await act(screen, way, input);
  const context = { parentGuid: parentGuid() };
  expect(TestBed.inject(EntityDataService).getActive(context, 'MaterialPosting')).toEqual(meant);
});

it('writes amounts with the decimal sign of the language', async () => {
  const trial = new DeliveryTrial().reach();
  trial.tasks
    .hold('MaterialMaster', { NR: 3, Unit: 'kg' })
    .hold('MaterialPosting', { ...screws, Quantity: 1.255 });
  TestBed.inject(TranslocoService).setActiveLang('de');
  const screen = await trial.open(MaterialStockComponent);
  expect((screen.nativeElement as HTMLElement).textContent).toContain(': 1,255 kg');
});
