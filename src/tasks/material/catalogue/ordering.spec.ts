import { TestBed } from '@angular/core/testing';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { act, DeliveryTrial } from '../articles/delivery-trial.fixture';
import { isForTeam, MaterialCollection, shortfallOf } from './material-collection';
import { MaterialComponent } from './material.component';
import { OrderWriter } from './order-writer';

const { enummaterialtabletype_engineer: van, enummaterialtabletype_store: store } = EnumMaterialTableType;

describe('Ordering material', () => {
  let trial: TaskTrial;

  beforeEach(() => {
    trial = new TaskTrial()
      .hold('Task', { Nr: 17, Id: 'C-17' })
      .hold('Engineer', { Nr: 5, Id: 'R17' })
      .reach();
    trial.hold('MaterialStockLocation', { NR: 7, ID: 'S-C-17' });
  });

  it('starts from what is on the own van and on order, without dust', () => {
    trial.hold('MaterialMaster', { NR: 1, Name: 'b' }, { NR: 2, Name: 'B', MinimumStock: 1 });
    const stock = { MaterialMasterNr: 2, Typ: van, TypNr: 5 };
    trial.hold(
      'MaterialStock',
      { NR: 1, ...stock, Quantity: 0.1 },
      { NR: 2, ...stock, Quantity: 0.2 },
      { NR: 3, ...stock, TypNr: 6, Quantity: 9 },
      { NR: 4, ...stock, Typ: store, Quantity: 9 },
    );
    trial.hold('MaterialOrder', { NR: 1, MaterialMasterNr: 2, Remaining: 0.6 });
    const items = TestBed.inject(MaterialCollection).items();
    expect(items.map(({ MaterialMaster }) => MaterialMaster.Name)).toEqual(['B', 'b']);
    expect(items[0]).toMatchObject({ stockQuantity: 0.3, stockOrdered: 0.6 });
    expect(shortfallOf(items[0])).toBe(0.1);
  });

  it.each([
    ['3,12', 12, true],
    ['3, 12', 12, true],
    ['312', 12, false],
    ['', 12, false],
    ['', 0, false],
    ['0', 0, false],
    ['3', null, false],
  ])('leaves a material of the teams "%s" to team %s: %s', (Teams, teamNr, isOurs) => {
    const item = { MaterialMaster: { NR: 1, Teams }, stockQuantity: 0, stockOrdered: 0 };
    expect(isForTeam(item, teamNr)).toBe(isOurs);
  });

  it.each([
    ['the own van', undefined, { ToType: van, ToNr: 5, TaskNr: 0, TaskID: '' }],
    [
      "the call's store, named by a template",
      { stockToType: store, stockToId: 'S-{{Task.Id}}', onlyInTask: true },
      { ToType: store, ToNr: 7, TaskNr: 17, TaskID: 'C-17' },
    ],
    [
      'a store for no call',
      { stockToType: store, stockToId: 'S-C-17' },
      { ToType: store, ToNr: 7, TaskNr: 0, TaskID: '' },
    ],
  ])('goes to %s', (_target, type, expected) => {
    const writer = TestBed.inject(OrderWriter);
    const order = writer.order(501, 3, type && { label: '', ...type });
    expect(order).toMatchObject({ NR: -1, ID: '-1', Quantity: 3, Remaining: 3, Status: 0, ...expected });
    expect(writer.order(501, 3, undefined).NR).toBe(-2);
  });
});

it('Orders wait for the operation behind their step, and for nothing once that is over', async () => {
  const trial = new DeliveryTrial().reach({ useServiceTaskToSendOrders: true });
  const screen = await trial.open(MaterialComponent);
  await act(screen, 'order', false);
  trial.tasks.engine.finish();
  await act(screen, 'order', false);
  expect(trial.asked).toMatchObject([
    { skipMaterialOrderRequest: true },
    { skipMaterialOrderRequest: false },
  ]);
});
