import { max } from 'date-fns';
import { isValidDate } from '../../../../core/dates/date-tests';
import { EnumAttachmentOrigins } from '../../../../core/entities/enums/calls/enum-attachment-origins';
import { sortBy } from '../../../../core/utility/records/lists';
import { type AttachmentListItem, AttachmentSyncState } from './attachment-list-item';

const { inSync, serverNewer, localNewer, localOnly } = AttachmentSyncState;

/** Milliseconds by which the clocks of phone and server may differ. */
const tolerance = 15_000;

/** One list of what is here and what is there, matched by the full name. */
export function compareAttachments(
  local: readonly AttachmentListItem[],
  server: readonly AttachmentListItem[],
  isAndroid: boolean,
): AttachmentListItem[] {
  const rows = new Map(server.map((row) => [row.fullName, row]));
  const localNames = new Set(local.map(({ fullName }) => fullName));
  const here = local.map((file) => {
    const row = rows.get(file.fullName);
    return row ? matchedItem(file, row, isAndroid) : { ...file, syncState: unlessSent(file, localOnly) };
  });
  const there = server.filter(({ fullName }) => !localNames.has(fullName));
  return sortBy([...here, ...there], 'fullName');
}

function matchedItem(
  file: AttachmentListItem,
  row: AttachmentListItem,
  isAndroid: boolean,
): AttachmentListItem {
  const times = [file.ModifiedAt, row.ModifiedAt].filter(isValidDate);
  return {
    ...file,
    Nr: row.Nr,
    QvId: row.QvId > 0 ? row.QvId : file.QvId,
    Origin: row.Origin || file.Origin,
    ModifiedAt: times.length ? max(times) : undefined,
    syncState: unlessSent(file, getAttachmentSyncState(file, row, isAndroid)),
  };
}

/** What was sent is in sync until it changes. */
function unlessSent({ isSent }: AttachmentListItem, state: AttachmentSyncState): AttachmentSyncState {
  return isSent && (state === localOnly || state === localNewer) ? inSync : state;
}

/** Only the office's files get newer on the server; on Android only those are replaced there. */
export function getAttachmentSyncState(
  file: Pick<AttachmentListItem, 'ModifiedAt'>,
  row: Pick<AttachmentListItem, 'ModifiedAt' | 'Origin'>,
  isAndroid: boolean,
): AttachmentSyncState {
  const lead = Number(file.ModifiedAt) - Number(row.ModifiedAt);
  const isFromClient = row.Origin === EnumAttachmentOrigins.attachment_origins_client;
  if (lead > tolerance) return isAndroid && !isFromClient ? inSync : localNewer;
  return lead < -tolerance && isFromClient ? serverNewer : inSync;
}

export function isToUpload({ syncState }: AttachmentListItem): boolean {
  return syncState === localNewer || syncState === localOnly;
}
