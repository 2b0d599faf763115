// Each from its own file: the index would bring to the first page what all others use of it.
import { addHours } from 'date-fns/addHours';
import { startOfDay } from 'date-fns/startOfDay';

/*
 * The office dates a day by its own midnight. Further west that is still the evening before, further east the morning has
 * begun.
 */

const midnightText = /^(\d{4}-\d{2}-\d{2}T00:00:00)(\.0+)?(Z|[+-]\d{2}:\d{2})$/;

/** The day here that the office means by one of its midnights. */
export function dayOfOffice(midnight: Date): Date {
  return startOfDay(addHours(midnight, 12));
}

/**
 * When a day begins at the office, as the midnights tell that it has written for days nearby. Some may have been written
 * here meanwhile: they only say when the day begins on this phone.
 */
export function midnightOfOffice(day: Date, written: readonly unknown[]): Date {
  const here = startOfDay(day).getTime();
  const leads = written.flatMap((text) => {
    const [whole, byClock] = (typeof text === 'string' && midnightText.exec(text)) || [];
    if (!whole || !byClock) return [];
    const dayHere = new Date(byClock).getTime();
    return [{ lead: new Date(whole).getTime() - dayHere, distance: Math.abs(dayHere - here) }];
  });
  const [nearest] = leads.filter(({ lead }) => lead !== 0).sort((a, b) => a.distance - b.distance);
  return new Date(here + (nearest?.lead ?? 0));
}
