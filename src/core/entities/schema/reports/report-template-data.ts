import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** A report template with its form model and source texts. */
export const ReportTemplateDataTable = entityTable({
  idField: 'NR',
  modifiedField: 'ModifiedOn',
  fields: {
    NR: int,
    Name: text(40),
    Type: int,
    TemplateDataItems: text(0),
    TemplatePellForm: text(0),
    TemplateErrors: text(0),
    TemplateXml: text(0),
    ModifiedOn: dateTime,
  },
});
