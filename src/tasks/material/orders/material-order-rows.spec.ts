import { EnumMaterialTableType } from '../../../core/entities/enums/material/enum-material-table-type';
import { isForVan, materialOrderRows, serialNumbersOf } from './material-order-rows';

const { enummaterialtabletype_engineer: van, enummaterialtabletype_store: store } = EnumMaterialTableType;
const MaterialMaster = { NR: 501 };

describe('An order of material', () => {
  it('shows what is still open behind what is booked here', () => {
    const [row, unsent] = materialOrderRows(
      [
        { MaterialMaster, MaterialOrder: { NR: 50, Remaining: 0.3 } },
        { MaterialMaster, MaterialOrder: { NR: -1, Remaining: 2 } },
      ],
      [
        { NR: -1, OrderNr: 50, Quantity: 0.1, SerialNo: 'A' },
        { NR: -2, OrderNr: 50, Quantity: 0.1, SerialNo: 'B' },
        { NR: 7, OrderNr: 50, Quantity: 1, SerialNo: 'C' },
        { NR: -3, OrderNr: 0, Quantity: 5 },
      ],
      ({ NR }) => NR === -2,
    );
    expect(row).toMatchObject({ bookingAmount: 0.2, amountUnderWay: 0.1, open: 0.1 });
    expect([serialNumbersOf(row, true), serialNumbersOf(row, false)]).toEqual(['A,B', 'C']);
    expect(unsent).toMatchObject({ bookingAmount: 0, open: 2 });
  });

  it.each([
    [van, 5, true],
    [store, 5, false],
    [van, 6, false],
  ])('for place %d of number %d is for the own van: %s', (ToType, ToNr, isOwn) => {
    const order = { MaterialMaster, MaterialOrder: { NR: 50, ToType, ToNr } };
    const [row] = materialOrderRows([order], [], () => true);
    expect(isForVan(row, 5)).toBe(isOwn);
  });
});
