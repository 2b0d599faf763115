import { startOfDay } from './calendar-days';

const minute = 60_000;

/** The length of a time span where an hour is `zoom` pixels long. */
export function pixelsOf(minutes: number, zoom: number): number {
  return Math.round((minutes / 60) * zoom);
}

/** How far below midnight a time stands. */
export function pixelsToTime(time: Date, zoom: number): number {
  return pixelsOf(Math.floor((time.getTime() - startOfDay(time).getTime()) / minute), zoom);
}

export function px(pixels: number): string {
  return pixels === 0 ? '0' : `${pixels}px`;
}
