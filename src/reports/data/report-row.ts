import type { ReportData } from '../../core/entities/entity-types';

/** One line of a report's data: the report, a page, a list, one of its entries, or a value. */
export type ReportRow = Required<Pick<ReportData, 'Name' | 'Value' | 'ReportIndex' | 'ParentIndex'>>;
