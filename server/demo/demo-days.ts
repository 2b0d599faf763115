import { toLocalIsoSeconds } from '../../src/core/dates/iso-texts';

/** Days are counted from today, times are "10:30". */
export interface DemoDays {
  readonly midnight: (day?: number) => string;
  readonly at: (time: string, day?: number) => string;
}

export function demoDays(today: Date): DemoDays {
  const at = (time: string, day = 0) => {
    const [hour, minute] = time.split(':').map(Number);
    return toLocalIsoSeconds(
      new Date(today.getFullYear(), today.getMonth(), today.getDate() + day, hour, minute),
    );
  };
  return { at, midnight: (day) => at('00:00', day) };
}

/** A mere time of day, dated as the server dates it. */
export function timeOfDay(time: string): string {
  const [hour, minute] = time.split(':').map(Number);
  return toLocalIsoSeconds(new Date(1899, 11, 30, hour, minute));
}
