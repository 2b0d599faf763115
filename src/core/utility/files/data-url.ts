export interface DataUrlParts {
  readonly mimeType: string;
  readonly base64: string;
}

export function toDataUrl(data: string, mimeType: string): string {
  return data.startsWith('data:') && data.includes(';base64,') ? data : `data:${mimeType};base64,${data}`;
}

/** A text that names no type in the way of a data URL is taken for the bare data. */
export function splitDataUrl(text: string): DataUrlParts {
  const head = /^data:([^,;]*);[^,]*,/.exec(text);
  return head ? { mimeType: head[1], base64: text.slice(head[0].length) } : { mimeType: '', base64: text };
}

/** Fails with null when the blob cannot be read. */
export function blobToDataUrl(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onabort = reader.onerror = () => reject(null);
    reader.readAsDataURL(blob);
  });
}
