import type { TourData } from '../../../core/entities/entity-types';
import { finishedTours } from './finished-tours';

const numbersOf = (tours: object[]) => finishedTours(tours as TourData[]).map(({ Nr }) => Nr);

it('lists the tours whose day has ended, but none that was paused or taken back', () => {
  const tours = [0, 16, 32, 33, 48, 49, 64, 96, 160].map((Status) => ({ Nr: Status, Status }));
  expect(numbersOf(tours)).toEqual([32, 33, 48, 49]);
});

it('begins with the latest day, and there with the first tour', () => {
  const tour = (Nr: number, day: number, hour: number) => ({
    Nr,
    Status: 48,
    Date: new Date(2024, 2, day),
    Begin: new Date(1970, 0, 1, hour),
  });
  expect(numbersOf([tour(1, 4, 8), tour(2, 5, 18), tour(3, 5, 7)])).toEqual([3, 2, 1]);
});
