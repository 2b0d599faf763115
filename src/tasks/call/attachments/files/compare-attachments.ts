import { max } from 'date-fns';
import { isSetDate } from '../../../../core/dates/date-tests';
import { EnumAttachmentOrigins } from '../../../../core/entities/enums/calls/enum-attachment-origins';
import { sortBy } from '../../../../core/utility/records/lists';
import { type AttachmentListItem, AttachmentSyncState } from './attachment-list-item';

const { inSync, serverNewer, localNewer, localOnly, waiting } = AttachmentSyncState;

/** Milliseconds by which the clocks of phone and server may differ. */
const tolerance = 15_000;

/** One list of what is here and what is there, matched by the full name. */
export function compareAttachments(
  local: readonly AttachmentListItem[],
  server: readonly AttachmentListItem[],
): AttachmentListItem[] {
  const rows = new Map(server.map((row) => [row.fullName, row]));
  const localNames = new Set(local.map(({ fullName }) => fullName));
  const here = local.map((file) => {
    const row = rows.get(file.fullName);
    return { ...file, ...(row && factsOfBoth(file, row)), syncState: getAttachmentSyncState(file, row) };
  });
  const there = server.filter(({ fullName }) => !localNames.has(fullName));
  return sortBy([...here, ...there], 'fullName');
}

function factsOfBoth(file: AttachmentListItem, row: AttachmentListItem): Partial<AttachmentListItem> {
  const times = [file.ModifiedAt, row.ModifiedAt].filter(isSetDate);
  return {
    Nr: row.Nr,
    QvId: row.QvId > 0 ? row.QvId : file.QvId,
    Origin: row.Origin || file.Origin,
    ModifiedAt: times.length ? max(times) : undefined,
  };
}

/** What the technician has changed is to be sent, however the clocks of phone and server differ. */
function getAttachmentSyncState(file: AttachmentListItem, row?: AttachmentListItem): AttachmentSyncState {
  if (file.isWaiting) return waiting;
  if (row && isReplacedByOffice(row, file)) return serverNewer;
  if (file.isSent) return inSync;
  return row ? localNewer : localOnly;
}

function isReplacedByOffice(row: AttachmentListItem, file: AttachmentListItem): boolean {
  const lead = Number(row.ModifiedAt) - Number(file.ModifiedAt);
  return row.Origin === EnumAttachmentOrigins.attachment_origins_client && lead > tolerance;
}

export function isToUpload({ syncState }: AttachmentListItem): boolean {
  return syncState === localNewer || syncState === localOnly;
}
