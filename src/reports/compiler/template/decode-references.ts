const characters: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };
const lastCodePoint = 0x10ffff;

/** Gives the references of an XML text as the characters they stand for; an unknown one stays as it is. */
export function decodeReferences(text: string): string {
  return text.replace(
    /&(?:#x([\da-fA-F]+)|#(\d+)|(amp|lt|gt|quot|apos));/g,
    (reference, hex, decimal, name) => {
      if (name) return characters[name];
      const code = hex ? Number.parseInt(hex, 16) : Number(decimal);
      return code <= lastCodePoint ? String.fromCodePoint(code) : reference;
    },
  );
}
