import type { Attachments } from '../../../../core/entities/entity-types';
import { EnumAttachmentOrigins } from '../../../../core/entities/enums/calls/enum-attachment-origins';
import { EnumAttachmentSource } from '../../../../core/entities/enums/calls/enum-attachment-source';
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
  /** On its way to the server. */
  waiting = 5,
}

/** A file of the call, on the device, on the server or on both. */
export interface AttachmentListItem extends Readonly<CallFile> {
  readonly AttachmentSource: EnumAttachmentSource;
  /** 0 when the server has no such file. */
  readonly Nr: number;
  readonly QvId: number;
  readonly Origin: EnumAttachmentOrigins;
  readonly ModifiedAt?: Date;
  /** Bytes; nothing while the file is on the server alone. */
  readonly fileSize?: number;
  readonly syncState: AttachmentSyncState;
  /** When the file was written here, as the device tells it. */
  readonly ownTime?: string;
  /** The office knows the file as it is now. */
  readonly isSent?: boolean;
  /** It will, once the queue has got that far. */
  readonly isWaiting?: boolean;
}

export function createLocalAttachmentItem(
  fileName: string,
  modifiedAt: number,
  fileSize: number,
  callNr: number,
): AttachmentListItem {
  const { name, extension } = splitFileName(fileName);
  return {
    AttachmentSource: EnumAttachmentSource.attachment_source_call_id,
    Nr: 0,
    QvId: callNr,
    Name: name,
    Origin: EnumAttachmentOrigins.attachment_origins_mobile,
    ModifiedAt: new Date(modifiedAt),
    fullName: fileName,
    mimeType: getMimeType(extension) ?? anyMimeType,
    fileExt: extension,
    fileSize,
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
    syncState: AttachmentSyncState.serverOnly,
  };
}
