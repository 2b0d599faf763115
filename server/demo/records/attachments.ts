import { EnumAttachmentOrigins } from '../../../src/core/entities/enums/calls/enum-attachment-origins';
import { recordList } from './record-list';

const { attachment_origins_client: Origin } = EnumAttachmentOrigins;

export const attachments = recordList('Attachments', [
  { Nr: 1, QvId: 17, Name: 'Circuit diagram hall 1.pdf', Origin },
  { Nr: 2, QvId: 17, Name: 'Site plan.png', Origin },
  { Nr: 3, QvId: 18, Name: 'Way to the well.png', Origin },
]);
