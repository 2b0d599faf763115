import 'fake-indexeddb/auto';

/** Browsers store blobs; Node.js, which copies what is stored here, empties those of the page. */
const { structuredClone: copy } = globalThis;
globalThis.structuredClone = <T>(value: T, options?: StructuredSerializeOptions): T => {
  const blobs = Object.entries(Object(value)).filter(([, member]) => member instanceof Blob);
  return blobs.length
    ? Object.assign(copy(value, options)!, Object.fromEntries(blobs))
    : copy(value, options);
};
