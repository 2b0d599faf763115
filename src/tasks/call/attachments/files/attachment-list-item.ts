import type { Attachments } from '../../../../core/entities/entity-types';
import { EnumAttachmentOrigins } from '../../../../core/entities/enums/calls/enum-attachment-origins';
import { EnumAttachmentSource } from '../../../../core/entities/enums/calls/enum-attachment-source';
import { base64Decode } from '../../../../core/utility/files/base64';
import { splitDataUrl, toDataUrl } from '../../../../core/utility/files/data-url';
import { splitFileName } from '../../../../core/utility/files/file-names';
import { getMimeType } from '../../../../core/utility/files/mime-types';
import type { CallFile } from '../../../../sync/attachments/attachment.service';
import { anyMimeType } from '../../../../sync/attachments/usual-extension';

export enum AttachmentSyncState {
  inSync = 0,
  serverNewer = 1,
  localNewer = 2,
  localOnly = 3,
  serverOnly = 4,
}

/** A file of the call, on the device, on the server or on both. */
export interface AttachmentListItem extends Readonly<CallFile> {
  readonly AttachmentSource: EnumAttachmentSource;
  /** 0 when the server has no such file. */
  readonly Nr: number;
  readonly QvId: number;
  readonly Origin: EnumAttachmentOrigins;
  readonly ModifiedAt?: Date;
  /** Bytes; nothing while the file is on the server alone, like the content. */
  readonly fileSize?: number;
  readonly dataUrl: string;
  readonly base64: string;
  readonly syncState: AttachmentSyncState;
  /** The office knows the file as it is now, or gets it from the queue. */
  readonly isSent?: boolean;
}

/** @param content base64 or a data URL */
export function createLocalAttachmentItem(
  fileName: string,
  modifiedAt: number,
  content: string,
  callNr: number,
): AttachmentListItem {
  const { mimeType: ownType, base64 } = splitDataUrl(content);
  const { name, extension } = splitFileName(fileName);
  const mimeType = ownType || getMimeType(extension) || anyMimeType;
  return {
    AttachmentSource: EnumAttachmentSource.attachment_source_call_id,
    Nr: 0,
    QvId: callNr,
    Name: name,
    Origin: EnumAttachmentOrigins.attachment_origins_mobile,
    ModifiedAt: new Date(modifiedAt),
    fullName: fileName,
    mimeType,
    fileExt: extension,
    fileSize: base64Decode(base64).length,
    dataUrl: toDataUrl(content, mimeType),
    base64,
    syncState: AttachmentSyncState.localOnly,
  };
}

export function createServerAttachmentItem(row: Attachments): AttachmentListItem {
  const fullName = row.Name ?? '';
  const { name, extension } = splitFileName(fullName);
  return {
    AttachmentSource: row.AttachmentSource ?? EnumAttachmentSource.attachment_source_call_id,
    Nr: row.Nr,
    QvId: row.QvId ?? 0,
    Name: name,
    Origin: row.Origin ?? EnumAttachmentOrigins.attachment_origins_none,
    ModifiedAt: row.ModifiedAt,
    fullName,
    mimeType: getMimeType(extension),
    fileExt: extension,
    dataUrl: '',
    base64: '',
    syncState: AttachmentSyncState.serverOnly,
  };
}
