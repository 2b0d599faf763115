import { getTaskDate } from './calls-and-tours';

describe('the day of a call', () => {
  const day = (date: number) => new Date(2024, 4, date);

  it.each([
    [{ CarrierTaskNr: 3, PreContainerDate: day(1), TourDate: day(2) }, day(1)],
    [{ CarrierTaskNr: 0, PreContainerDate: day(1), TourDate: day(2) }, day(2)],
    [{ TourDate: new Date(0) }, day(3)],
  ])('is its own before that of the tour', (task, expected) => {
    expect(getTaskDate({ Nr: 1, ...task }, { Nr: 1, Date: day(3) })).toEqual(expected);
  });
});
