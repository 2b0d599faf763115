import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { bookedMaterialRows } from './booked-material-rows';
import { carStockRows } from './car-stock-rows';
import { materialMasterRows } from './material-master-rows';

const { enummaterialtabletype_engineer: van, enummaterialtabletype_store: store } = EnumMaterialTableType;
const isSettled = ({ NR }: { NR: number }) => NR > 0;
const booked = (NR: number, material: number, Quantity: number, FromType?: number) => ({
  MaterialPosting: { NR, MaterialMaster: material, Quantity, FromType },
  MaterialMaster: { NR: material },
});

describe('Material booked on a call', () => {
  it('is one row each, which can’t fall below what the server has of it', () => {
    const postings = [
      booked(7, 2, 1),
      booked(-1, 2, 3),
      booked(-2, 1, 0.1),
      booked(-3, 1, 0.2),
      booked(-4, 3, 0),
    ];
    const rows = bookedMaterialRows(postings, isSettled, ({ MaterialMaster }) => MaterialMaster?.NR === 1);
    expect(
      rows.map((row) => [row.MaterialPosting.NR, row.Quantity, row.settled, row.EnableItemClick]),
    ).toEqual([
      [-1, 4, 1, false],
      [-2, 0.3, 0, true],
    ]);
  });

  it.each([
    ['the piece that the server has', [booked(7, 2, 1)], 7],
    ['the piece taken since', [booked(7, 2, 1), booked(-1, 2, 1)], -1],
    ['the piece that the server has once the other one went back', [booked(7, 2, 1), booked(-1, 2, 0)], 7],
  ])('leads on with %s', (_, postings, opened) => {
    const [row] = bookedMaterialRows(
      postings,
      isSettled,
      ({ MaterialPosting }) => MaterialPosting.NR === opened,
    );
    expect([row.MaterialPosting.NR, row.EnableItemClick]).toEqual([opened, true]);
  });

  it('stands in the order in which it was booked, also under a number that was given again', () => {
    const postings = [booked(71, 5, 1), booked(-2, 2, 1), booked(-1, 3, 1), booked(-3, 1, 1)];
    const rows = bookedMaterialRows(postings, isSettled, () => false);
    expect(rows.map((row) => row.MaterialMaster?.NR)).toEqual([5, 2, 3, 1]);
  });

  it('can be chosen from the own van only, by group and name', () => {
    const at = (NR: number, Name: string, Typ: number, TypNr: number) => ({
      MaterialStock: { NR, MaterialMasterNr: NR, Typ, TypNr },
      MaterialMaster: { NR, Name, GroupNr: 1 },
    });
    const stocks = [at(1, 'b', van, 5), at(2, 'B', van, 5), at(3, 'c', store, 5), at(4, 'd', van, 6)];
    const rows = carStockRows(
      stocks,
      5,
      new Map(),
      [booked(-1, 1, 0), booked(-2, 1, 2), booked(9, 2, 1)],
      isSettled,
    );
    expect(rows.map((row) => [row.MaterialMaster.Name, row.Quantity, row.settled])).toEqual([
      ['B', 1, 1],
      ['b', 2, 0],
    ]);
    expect(carStockRows(stocks, null, new Map(), [], isSettled)).toEqual([]);
  });

  // On the van, as the office knows: 3. Bookings on this call, what has left or arrived here in all; the least and the most that
  // can be chosen, the amount shown and what is left.
  it.each([
    ['nothing yet', [], 0, [0, 0, 3, 3]],
    ['the server has some, and the van less', [booked(7, 1, 2)], 0, [2, 2, 5, 3]],
    ['some is on its way', [booked(-9, 1, 2, van)], -2, [2, 2, 3, 1]],
    ['some is added to it', [booked(7, 1, 2), booked(-1, 1, 1, van)], -1, [2, 3, 5, 3]],
    ['another call has taken some', [booked(-1, 1, 1, van)], -3, [0, 1, 1, 1]],
    ['other calls have taken more than there was', [], -4, [0, 0, 0, 0]],
    ['some has arrived', [], 2, [0, 0, 5, 5]],
  ])('leaves a choice in the van when %s', (_, postings, moved, expected) => {
    const stock = { NR: 1, MaterialMasterNr: 1, Typ: van, TypNr: 5, Quantity: 3 };
    const [row] = carStockRows(
      [{ MaterialStock: stock, MaterialMaster: { NR: 1 } }],
      5,
      new Map([[1, moved]]),
      postings,
      ({ NR }) => NR > 0 || NR === -9,
    );
    expect([row.settled, row.Quantity, row.highest, row.stockQuantity]).toEqual(expected);
  });

  it('is added up for the whole catalogue', () => {
    const materials = [{ MaterialMaster: { NR: 1 } }, { MaterialMaster: { NR: 2 } }];
    const rows = materialMasterRows(
      materials,
      new Map([[1, 3]]),
      [booked(-1, 1, 3), booked(-2, 1, 2)],
      isSettled,
    );
    expect(rows.map(({ stockQuantity, Quantity }) => [stockQuantity, Quantity])).toEqual([
      [3, 5],
      [0, 0],
    ]);
  });
});
