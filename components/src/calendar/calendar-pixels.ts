/** The length of a time span where an hour is `zoom` pixels long. */
export function pixelsOf(minutes: number, zoom: number): number {
  return Math.round((minutes / 60) * zoom);
}

/** How far below midnight a time stands: by the clock, also on a day on which that is changed. */
export function pixelsToTime(time: Date, zoom: number): number {
  return pixelsOf(time.getHours() * 60 + time.getMinutes(), zoom);
}

export function px(pixels: number): string {
  return pixels === 0 ? '0' : `${pixels}px`;
}

/** How much larger than usual the phone is set to show texts. */
export function textScale(): number {
  return parseFloat(getComputedStyle(document.documentElement).fontSize) / 16 || 1;
}
