import { dayOfOffice, midnightOfOffice } from './office-days';
import { describeInTimeZones } from './time-zones.fixture';

describeInTimeZones('the days of an office', () => {
  it.each(['+03:00', '+01:00', '-06:00', 'Z'])(
    'with the time zone %s begin when they begin there',
    (zone) => {
      const tours = [`2024-07-04T00:00:00${zone}`, '2024-07-05T00:00:00', null];
      const midnight = midnightOfOffice(new Date(2024, 6, 5, 17), tours);
      expect(midnight).toEqual(new Date(`2024-07-05T00:00:00${zone}`));
      expect(dayOfOffice(midnight)).toEqual(new Date(2024, 6, 5));
    },
  );

  it('begin at the midnight here as long as nothing tells of another', () => {
    expect(midnightOfOffice(new Date(2024, 6, 5, 17), [])).toEqual(new Date(2024, 6, 5));
  });
});
