export interface PreviewAddress {
  readonly url: string;
  readonly roomId: number;
}

/** Null for a text that doesn't lead into a room of the workflow editor. */
export function readPreviewAddress(text: string): PreviewAddress | null {
  if (!URL.canParse(text)) return null;
  const url = new URL(text);
  // No link takes one.
  url.hash = '';
  const roomId = url.searchParams.get('roomId') ?? '';
  return url.protocol === 'ws:' && /^\d+$/.test(roomId) ? { url: url.href, roomId: Number(roomId) } : null;
}
