import type { DataTableColumn } from '../../../widgets/data-table/data-table-column';

export interface CallHistoryConfigs {
  /** How many calls are asked for. */
  readonly limit?: number | string;
  readonly columns?: readonly { readonly customerHistoryColumn?: string }[];
}

const defaultColumns: readonly DataTableColumn[] = [
  { columnId: 'CallId', title: 'customer_history_label_call_id' },
  { columnId: 'CallTypeLabel', title: 'customer_history_label_call_type' },
  { columnId: 'TourDateString', title: 'customer_history_label_tour_date' },
  { columnId: 'CallStatusLabel', title: 'customer_history_label_call_status' },
];

/** By the names that workflows give them. */
const furtherColumns: ReadonlyMap<string, DataTableColumn> = new Map([
  ['showServicesAdded', { columnId: 'ServicesAdded', title: 'customer_history_label_services_added' }],
  ['showMaterialsUsed', { columnId: 'MaterialsUsed', title: 'customer_history_label_materials_used' }],
  ['showAttachments', { columnId: 'HasAttachment', title: 'customer_history_label_has_attachment' }],
  ['showReportCount', { columnId: 'ReportCount', title: 'customer_history_label_report_count' }],
]);

/** The workflow's own columns follow in the order in which it first names them. */
export function getColumns(configs: CallHistoryConfigs | null): readonly DataTableColumn[] {
  const columns = Array.isArray(configs?.columns) ? configs.columns : [];
  const names = new Set(columns.map((column) => column?.customerHistoryColumn ?? ''));
  return [...defaultColumns, ...[...names].flatMap((name) => furtherColumns.get(name) ?? [])];
}
