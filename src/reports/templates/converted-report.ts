import type { LayoutTemplate } from '../../layout/model/layout-template';
import type { PellForm } from '../form/pell-form';
import { layoutOf } from './report-layout';
import type { TemplateDataItem } from './template-data-item';

/** A report ready to be filled in. */
export interface ConvertedReport {
  readonly layout: LayoutTemplate;
  /** Null where the server's record of the template is not complete. */
  readonly pellForm: PellForm | null;
  readonly reportTemplateDataItem: readonly TemplateDataItem[];
  /** The ids of the form's items by the names of the rows that hold their values. */
  readonly itemIds: ReadonlyMap<string, string>;
}

/** What a screen holds that has no report to show. */
export const noReport: ConvertedReport = {
  layout: layoutOf([]),
  pellForm: null,
  reportTemplateDataItem: [],
  itemIds: new Map(),
};
