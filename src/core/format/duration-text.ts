import { TimeUnit } from '../dates/time-units';

export type ClockUnit = TimeUnit.Second | TimeUnit.Minute | TimeUnit.Hour;

const rising: readonly ClockUnit[] = [TimeUnit.Second, TimeUnit.Minute, TimeUnit.Hour];

/**
 * "2 h 15 min" for 135 minutes: hours, minutes and seconds as far as there are any. Hours are never reduced,
 * and less than one of the unit counts as none.
 */
export function formatDuration(
  value: number,
  unit: ClockUnit,
  abbreviate: (unit: ClockUnit) => string,
): string {
  const parts = rising
    .map((part) => ({ part, count: countOf(part, value, unit) }))
    .filter(({ count }) => count > 0)
    .reverse();
  return (parts.length ? parts : [{ part: unit, count: 0 }])
    .map(({ part, count }) => `${count} ${abbreviate(part)}`)
    .join(' ');
}

function countOf(part: ClockUnit, value: number, unit: ClockUnit): number {
  const steps = rising.indexOf(part) - rising.indexOf(unit);
  if (steps < 0 || value < 1) return 0;
  const count = steps === 0 ? value : Math.floor(value / 60 ** steps);
  return part === TimeUnit.Hour ? count : count % 60;
}
