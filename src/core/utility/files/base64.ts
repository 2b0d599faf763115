/** One character per byte; the empty text when the input is no base64. */
export function base64Decode(base64: string): string {
  try {
    return atob(base64);
  } catch {
    return '';
  }
}

export function base64EncodeUtf8(text: string): string {
  return btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''));
}

/** Bytes that are no UTF-8 give one character each. */
export function base64DecodeUtf8(base64: string): string {
  const decoded = base64Decode(base64);
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(toBytes(decoded));
  } catch {
    return decoded;
  }
}

export function base64ToBlob(base64: string, mimeType = 'text/plain'): Blob {
  return new Blob([toBytes(base64Decode(base64))], { type: mimeType });
}

function toBytes(characters: string): Uint8Array<ArrayBuffer> {
  // Photos have millions of them: a loop takes a tenth of the time that `from` does.
  const bytes = new Uint8Array(characters.length);
  for (let at = 0; at < bytes.length; at++) bytes[at] = characters.charCodeAt(at);
  return bytes;
}
