import { isSetDate } from '../../core/dates/date-tests';
import type { ReportData } from '../../core/entities/entity-types';

/**
 * Whether the server has this row of the device, and only its own one has yet to come. It is no change of the device any
 * more, so it has no time of one.
 */
export function hasArrived({ NR, Modified }: ReportData): boolean {
  return NR < 0 && !isSetDate(Modified);
}
