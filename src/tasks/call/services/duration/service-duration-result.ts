/*
 * The answer to the question of how long a service took: a reporting type, with a length in
 * seconds and a start where given.
 */
import type { EnumServiceReportingType } from '../../../../core/entities/enums/calls/enum-service-reporting-type';

export interface ServiceDurationResult {
  readonly ReportDurationConfig: EnumServiceReportingType;
  readonly DurationInSeconds?: number;
  /** An ISO 8601 text. */
  readonly StartDateTime?: string;
}
