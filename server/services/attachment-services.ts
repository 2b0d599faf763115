import { EnumAttachmentOrigins } from '../../src/core/entities/enums/calls/enum-attachment-origins';
import { WebServiceResultCode } from '../../src/sync/messages/web-service-result-code';
import { wordInGerman } from '../demo/german-words';
import type { RecordStore } from '../records/record-store';
import type { WebService } from './web-service';

/** A file of the same name is replaced. */
export const addAttachment: WebService<'AddAttachment'> = (
  { QVID = 0, Attachments },
  { world: { records, documents } },
) => {
  if (!records.find('Task', QVID)) return WebServiceResultCode.AuftragNichtGefunden;
  for (const { Name, Data } of Attachments ?? []) {
    const Nr = findFile(records, QVID, Name)?.Nr ?? records.nextNumber('Attachments');
    const Origin = EnumAttachmentOrigins.attachment_origins_mobile;
    records.put('Attachments', { Nr, QvId: QVID, Name, Origin });
    documents.set(Nr, Data ?? '');
  }
  return {};
};

/** Without such a file the list is empty. */
export const getAttachment: WebService<'GetAttachment'> = (
  { QVID = 0, ExtID, Filename },
  { world: { records, documents } },
) => {
  const file = findFile(records, QVID, Filename);
  const Data = file && documents.get(file.Nr);
  if (!Data) return {};
  const Attachment = [{ Name: file.Name, ContentType: 'application/octet-stream', Data }];
  const { Origin } = file;
  return { GetAttachmentResult: { AttachmentCall: { QVID, ExtID, Origin, Attachments: { Attachment } } } };
};

function findFile(records: RecordStore, callNr: number | null, name: unknown) {
  return records
    .all('Attachments')
    .find(({ QvId, Name }) => QvId === callNr && (Name === name || wordInGerman(Name ?? '') === name));
}
