export interface PreviewAddress {
  readonly url: string;
  readonly roomId: number;
}

/** Null for a text that doesn't lead into a room of the workflow editor. */
export function readPreviewAddress(text: string): PreviewAddress | null {
  const address = text.trim();
  if (!URL.canParse(address)) return null;
  const { protocol, searchParams } = new URL(address);
  const roomId = searchParams.get('roomId') ?? '';
  return protocol === 'ws:' && /^\d+$/.test(roomId) ? { url: address, roomId: Number(roomId) } : null;
}
