/** Of the circle that the slices are stroked along: 2π × 16. */
const circumference = 100.53;

export interface PieSlice {
  amount: number;
  /** Name of a theme colour. */
  color: string;
  legend?: string;
}

/** How far each slice reaches along the circle, and where it begins. */
export function sliceDashes(slices: PieSlice[], volume: number): { length: number; start: number }[] {
  let start = 0;
  return slices.map(({ amount }) => {
    const length = volume ? (circumference / volume) * amount : 0;
    start += length;
    return { length, start: start - length };
  });
}

/** In a small ring: a text of five characters or more shrinks to fit between its sides. */
export function badgeTextSize(text: string, volume: number): string {
  if (text.length >= 5) return `${6.25 / text.length}em`;
  return volume < 9 ? '2em' : '1.5em';
}
