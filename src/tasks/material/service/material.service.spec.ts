import { TestBed } from '@angular/core/testing';
import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { TaskTrial } from '../../../engine/service-tasks/task-trial.fixture';
import { AlertService } from '../../../platform/dialogs/alert.service';
import { serializeRequest } from '../../../sync/messages/request-body';
import { MaterialBookings } from './material-bookings';
import { MaterialService } from './material.service';

const {
  enummaterialtabletype_none: nowhere,
  enummaterialtabletype_engineer: van,
  enummaterialtabletype_customer: customer,
  enummaterialtabletype_store: store,
} = EnumMaterialTableType;

const engineerNr = 5;
const time = new Date(2024, 2, 5, 9);

describe('What is known of material', () => {
  const yesNo = vi.fn(async () => true);
  let trial: TaskTrial;
  let bookings: MaterialBookings;

  beforeEach(() => {
    yesNo.mockClear();
    trial = new TaskTrial({ provide: AlertService, useValue: { yesNo } });
    trial.hold('MaterialMaster', { NR: 501, ID: 'M-501' }).hold('Task', { Nr: 17, Id: 'C-17' });
    trial.hold('MaterialStockLocation', { NR: 5, ID: 'S-5' });
    bookings = TestBed.inject(MaterialBookings);
  });

  const postings = () =>
    Object.values(trial.engine.store.snapshot().entities.MaterialPosting.entities) as {
      NR: number;
      FromType: number;
      Quantity: number;
    }[];
  const amounts = () => postings().map(({ FromType, Quantity }) => [FromType, Quantity]);

  it('goes to the server with what it says and nothing else', () => {
    const service = TestBed.inject(MaterialService);
    const common = { NR: -1, MaterialMaster: 501, Quantity: 2.5, ModifDate: time };
    const bodyOf = (more: object) =>
      serializeRequest(service.getAddRequestDataFromMaterialPosting({ ...common, ...more }).request);

    expect(bodyOf({ FromType: van, FromNr: 9, ToType: customer, TaskNr: 17, SerialNo: 'AB-1' })).toContain(
      '<MaterialItemID>AB-1</MaterialItemID><MaterialID>M-501</MaterialID><Quantity>2.5</Quantity>' +
        '<CallID>C-17</CallID><CallNr>17</CallNr><Stocklocation_from_type>1</Stocklocation_from_type>',
    );
    const ordered = bodyOf({ FromType: store, FromNr: 5, ToType: van, OrderNr: 50 });
    expect(ordered).toContain('<OrderID>50</OrderID>');
    expect(ordered).toContain('<Stocklocation_from_id>S-5</Stocklocation_from_id>');
    expect(ordered).not.toMatch(/Call|Serial|MaterialItemID|QVID/);
  });

  it.each([
    // stock, wanted; from the van, without a stock
    [
      3,
      5,
      [
        [van, 3],
        [nowhere, 2],
      ],
    ],
    [
      1.1,
      2.3,
      [
        [van, 1.1],
        [nowhere, 1.2],
      ],
    ],
    [3, 2, [[van, 2]]],
    [0, 2, [[nowhere, 2]]],
  ])('with %d on the van and %d used comes from the van first', (stock, wanted, expected) => {
    trial.hold(
      'MaterialStock',
      { NR: 1, MaterialMasterNr: 501, Typ: van, TypNr: engineerNr, Quantity: stock },
      { NR: 2, MaterialMasterNr: 501, Typ: store, TypNr: engineerNr, Quantity: 100 },
      { NR: 3, MaterialMasterNr: 501, Typ: van, TypNr: 6, Quantity: 100 },
    );
    bookings.bookOnCall(501, wanted, engineerNr, 17);
    expect(amounts()).toEqual(expected);
    expect(new Set(postings().map(({ NR }) => NR)).size).toBe(expected.length);
  });

  it.each([
    // stock; booked from the van and without a stock; wanted; then booked
    [
      5,
      3,
      0,
      7,
      [
        [van, 5],
        [nowhere, 2],
      ],
    ],
    [
      5,
      5,
      2,
      6,
      [
        [van, 5],
        [nowhere, 1],
      ],
    ],
    [5, 5, 2, 5, [[van, 5]]],
    [
      3,
      2,
      2,
      5,
      [
        [van, 3],
        [nowhere, 2],
      ],
    ],
    [
      3,
      2,
      0,
      5,
      [
        [van, 3],
        [nowhere, 2],
      ],
    ],
    [5, 5, 2, 3, [[van, 3]]],
    [0, 3, 0, 2, [[nowhere, 2]]],
    [5, 0, 2, 4, [[nowhere, 4]]],
    [
      0.3,
      0.1,
      0,
      0.4,
      [
        [van, 0.3],
        [nowhere, 0.1],
      ],
    ],
    [5, 5, 2, 0, []],
  ])(
    'is split anew: %d on the van, booked %d and %d, wanted %d',
    async (stock, ofVan, ofNowhere, wanted, expected) => {
      trial.hold('MaterialStock', {
        NR: 1,
        MaterialMasterNr: 501,
        Typ: van,
        TypNr: engineerNr,
        Quantity: stock,
      });
      const used = { taskNr: 17, materialMasterNr: 501 };
      const add = (fromType: number, quantity: number) => {
        const posting = bookings.getMaterialPostingItemToCreate({ ...used, fromType, fromNr: 0, quantity });
        if (quantity) trial.hold('MaterialPosting', posting);
      };
      add(van, ofVan);
      add(nowhere, ofNowhere);
      await bookings.prepareUpdateMaterialPosting(501, postings(), wanted, engineerNr, 17);
      expect(amounts()).toEqual(expected);
      expect(yesNo).toHaveBeenCalledTimes(wanted ? 0 : 1);
    },
  );

  it('stays booked when the technician keeps it', async () => {
    yesNo.mockResolvedValueOnce(false);
    trial.hold(
      'MaterialPosting',
      { NR: -1, FromType: van, Quantity: 3 },
      { NR: -2, FromType: nowhere, Quantity: 1 },
    );
    await bookings.prepareUpdateMaterialPosting(501, postings(), 0, engineerNr, 17);
    expect(postings()).toHaveLength(2);
  });

  it('stays as a waiting request tells it, and leaves it its number', async () => {
    const queue = trial.queue as { index: number; item: object }[];
    trial.hold('MaterialPosting', { NR: -1, FromType: van, Quantity: 3 });
    queue.push({
      index: 1,
      item: { ws: 'MobileMaterialBooking', localChanges: { MaterialPosting: { '-1': {} } } },
    });
    bookings.setQuantity(-1, 0);
    bookings.setQuantity(-1, 7);
    expect(amounts()).toEqual([[van, 3]]);
  });
});
