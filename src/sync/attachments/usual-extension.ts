import { getFileExtension, getMimeType } from '../../core/utility/files/mime-types';
import type { CallFile } from './attachment.service';

/** Stands for any content of which nothing is known. */
export const anyMimeType = 'application/octet-stream';

/** The ending that belongs to the file's type, "jpeg" for "jpg". A type that nobody knows keeps its own. */
export function usualExtension({ fileExt, mimeType }: Pick<CallFile, 'fileExt' | 'mimeType'>): string {
  if (!mimeType) return '';
  const isUnknown = mimeType === anyMimeType && getMimeType(fileExt) !== anyMimeType;
  return (isUnknown ? null : getFileExtension(mimeType)) ?? fileExt;
}
