import { addMinutes, differenceInMinutes } from 'date-fns';
import { describeInTimeZones } from '../../core/dates/time-zones.fixture';
import type { TourData } from '../../core/entities/entity-types';
import { MobileSendTimeStampType as Type } from '../../sync/messages/working-time/mobile-send-time-stamp';
import { applyTimestampToTour } from './apply-timestamp-to-tour';

/** The status holds several flags at once. */
type TourFields = Partial<Omit<TourData, 'Status'>> & { Status: number };

const atNoon = new Date(2024, 2, 5, 12, 10, 45);
const paused = { Status: 16 + 64, Break1: 700, Break1Start: 700, Break2: 600, Break3: 720 };

it.each<[string, TourFields, TourFields]>([
  ['ArbeitsBeginn', { Status: 1 }, { Status: 17 }],
  ['ArbeitsEnde', paused, { Status: 16 + 32 + 64 }],
  ['PausenBeginn', { Status: 16 }, { Status: 80, Break1Status: 5, Break1: 730, Break1Start: 730 }],
  ['PausenEnde', paused, { Status: 16, Break1Status: 6, Break1Minutes: 30 }],
  ['AllgAbwesenheitBeginn', { Status: 16 }, { Status: 80, Break2Status: 5, Break2: 730 }],
  ['AllgAbwesenheitEnde', paused, { Status: 16, Break2Status: 6, Break2Minutes: 130 }],
  ['StauBeginn', { Status: 16 }, { Status: 80, Break3Status: 5, Break3: 730 }],
  ['StauEnde', paused, { Status: 16, Break3Status: 6, Break3Minutes: 10 }],
  ['PausenEnde', { Status: 80, Break1Start: 1430 }, { Status: 16, Break1Status: 6, Break1Minutes: 740 }],
  ['BereitschaftBeginn', paused, { Status: 80 }],
])('%s changes %j by %j', (name, tour, changes) => {
  const type = Type[name as keyof typeof Type];
  expect(applyTimestampToTour({ Nr: 7, ...tour }, type, atNoon)).toEqual(changes);
});

describeInTimeZones('a break', () => {
  it.each([
    ['Europe', 2024, 2, 31],
    ['Europe', 2024, 9, 27],
    ['America', 2024, 2, 10],
    ['America', 2024, 10, 3],
  ])('takes its real length when clocks change in %s, %i-%i-%i', (_, ...day) => {
    const begin = new Date(...day, 0, 30);
    const end = new Date(...day, 4);
    const { Break1Minutes } = applyTimestampToTour({ Nr: 7, Break1Start: 30 }, Type.PausenEnde, end);
    expect(Break1Minutes).toBe(differenceInMinutes(end, begin));
  });

  it.each([
    ['Europe', 2024, 9, 27],
    ['America', 2024, 10, 3],
  ])('takes its real length within the hour that comes twice in %s, %i-%i-%i', (_, ...day) => {
    const midnight = new Date(...day);
    for (const hour of [0, 1, 2, 3]) {
      const begin = addMinutes(midnight, hour * 60 + 50);
      const { Break1Start } = applyTimestampToTour({ Nr: 7 }, Type.PausenBeginn, begin);
      const end = addMinutes(begin, 30);
      const { Break1Minutes } = applyTimestampToTour({ Nr: 7, Break1Start }, Type.PausenEnde, end);
      expect(Break1Minutes).toBe(30);
    }
  });
});
