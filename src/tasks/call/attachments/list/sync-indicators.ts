/*
 * Gives each sync state of an attachment the icon and theme colour that stand for it.
 */
import { AttachmentSyncState } from '../files/attachment-list-item';

const { inSync, serverNewer, localNewer, localOnly, serverOnly, waiting } = AttachmentSyncState;

interface SyncIndicator {
  readonly icon: string;
  /** Name of a theme colour. */
  readonly color: string;
}

/**
 * The record type demands an entry for each state, so a new member of the enum does not compile
 * until it has one here.
 */
export const syncIndicators: Readonly<Record<AttachmentSyncState, SyncIndicator>> = {
  [inSync]: { icon: 'cloud-done', color: 'success' },
  [serverNewer]: { icon: 'cloud-download', color: 'warning' },
  [localNewer]: { icon: 'cloud-upload', color: 'note' },
  [waiting]: { icon: 'cloud-upload', color: 'medium' },
  [localOnly]: { icon: 'cloud-upload', color: 'medium' },
  [serverOnly]: { icon: 'cloud-download', color: 'medium' },
};
