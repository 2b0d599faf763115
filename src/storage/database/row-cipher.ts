/** A row's record as it is stored. */
export interface SealedText {
  readonly data: ArrayBuffer | string;
  readonly iv: Uint8Array<ArrayBuffer>;
}

export interface RowCipher {
  encrypt(text: string): Promise<SealedText>;
  /** Fails for a row that was written with another key or damaged. */
  decrypt(sealed: SealedText): Promise<string>;
}

const vectorLength = 16;
const encoder = new TextEncoder();
const decoder = new TextDecoder();

/** A fresh vector for each row and write: equal records do not look alike. */
export function cipherWith(key: CryptoKey): RowCipher {
  return {
    async encrypt(text) {
      const iv = crypto.getRandomValues(new Uint8Array(vectorLength));
      return { data: await crypto.subtle.encrypt({ name: 'AES-CBC', iv }, key, encoder.encode(text)), iv };
    },
    async decrypt({ data, iv }) {
      return decoder.decode(await crypto.subtle.decrypt({ name: 'AES-CBC', iv }, key, data as ArrayBuffer));
    },
  };
}

/** For a web view that offers no encryption, as at an address without HTTPS. */
export const plainText: RowCipher = {
  encrypt: (data) => Promise.resolve({ data, iv: new Uint8Array(vectorLength) }),
  decrypt: ({ data }) => Promise.resolve(data as string),
};
