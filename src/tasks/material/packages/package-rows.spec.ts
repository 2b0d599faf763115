import type { PurchasePackage } from '../../../core/entities/entity-types';
import { arrangePackages, createSkipTest, packagePie, type PackageRow } from './package-rows';

/** Packages 1 and 2 go to the first customer, 3 and 4 to the last. */
const rowsWith = (marks: Readonly<Record<number, Partial<PurchasePackage>>> = {}): PackageRow[] =>
  [1, 2, 3, 4].map((NR) => ({
    Task: NR < 3 ? { Nr: 91, TourSequence: 1 } : { Nr: 92, TourSequence: 3 },
    PurchasePackage: { NR, ...marks[NR] },
  }));
const numbers = (rows: readonly PackageRow[]) => rows.map(({ PurchasePackage }) => PurchasePackage.NR);

const pickUp = 'pickUpPackageHandlingState' as const;
const delivery = 'deliveryPackageHandlingState' as const;
const loaded = { [pickUp]: 1 as const };
const missing = { [pickUp]: -1 as const };

it.each([
  [{ field: pickUp }, [4, 3, 2, 1]],
  [{ field: pickUp, loadingInDeliverySequence: true }, [1, 2, 3, 4]],
  [{ field: delivery }, [4, 3, 1]],
])('puts the packages in order for %j', (order, expected) => {
  expect(numbers(arrangePackages(rowsWith({ 2: missing }), order))).toEqual(expected);
});

it('keeps the packages of a call together, also where calls share their place in the tour', () => {
  const rows = [91, 92, 91].map((Nr, at) => ({ Task: { Nr }, PurchasePackage: { NR: at + 1 } }));
  expect(numbers(arrangePackages(rows, { field: pickUp }))).toEqual([2, 3, 1]);
});

it.each([
  ['nothing', {}, false, [1, 2]],
  ['a part of the last delivery', { 3: loaded }, false, [1, 2]],
  ['all but a missing one', { 3: loaded, 4: missing }, false, [1, 2]],
  ['the last delivery', { 3: loaded, 4: { [pickUp]: 2 as const } }, false, []],
  ['nothing, the first one first', {}, true, [3, 4]],
  ['the first delivery, the first one first', { 1: loaded, 2: loaded }, true, []],
])('with %s loaded, something is skipped by what comes too early', (_, marks, inTour, tooEarly) => {
  const rows = rowsWith(marks);
  expect(numbers(rows.filter(createSkipTest(rows, inTour)))).toEqual(tooEarly);
});

it('counts what one call has, what is done and what is missing', () => {
  const rows = rowsWith({ 1: { [delivery]: 2 }, 2: missing, 3: { [delivery]: 1 } });
  expect(packagePie(rows, 91, delivery)).toEqual({
    volume: 2,
    finished: 1,
    slices: [
      { amount: 1, color: 'success' },
      { amount: 1, color: 'danger' },
    ],
  });
});
