import { entityTable } from '../entity-table';
import { dateTime, int, oneOf, text } from '../field-kinds';

/** An attachment kept on the server for the call that `QvId` names. */
export const AttachmentsTable = entityTable({
  idField: 'Nr',
  modifiedField: 'ModifiedAt',
  summaryField: 'Nr',
  lookupFields: {
    QvId: { entity: 'Task', lookupProp: 'Nr' },
  },
  fields: {
    AttachmentSource: oneOf('EnumAttachmentSource'),
    Nr: int,
    QvId: int,
    Name: text(260),
    Origin: oneOf('EnumAttachmentOrigins'),
    ModifiedAt: dateTime,
  },
});
