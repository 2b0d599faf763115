import { readUrl } from '../../core/utility/values/read-url';

export interface PreviewAddress {
  readonly url: string;
  readonly roomId: number;
}

/** Null for a text that doesn't lead into a room of the workflow editor. */
export function readPreviewAddress(text: string): PreviewAddress | null {
  const url = readUrl(text);
  if (!url) return null;
  // No link takes one.
  url.hash = '';
  const roomId = url.searchParams.get('roomId') ?? '';
  return url.protocol === 'ws:' && /^\d+$/.test(roomId) ? { url: url.href, roomId: Number(roomId) } : null;
}
