/** The text of a value that reads the same in every layout, or nothing for all others. */
export function printSimpleValue(value: unknown): string | undefined {
  switch (typeof value) {
    case 'boolean':
    case 'number':
    case 'undefined':
      return String(value);
    case 'bigint':
      return `${value}n`;
    case 'function':
      return value.name ? `function ${value.name}` : 'anonymous function';
    case 'object':
      return printSimpleObject(value);
    default:
      // Strings and symbols are left to the callers, whose layouts treat them differently.
      return undefined;
  }
}

function printSimpleObject(value: object | null): string | undefined {
  if (value === null) return 'null';
  // An invalid date makes toISOString throw; the callers catch that and print the failure mark.
  if (value instanceof Date) return `Date: ${value.toISOString()}`;
  if (value instanceof RegExp) return String(value);
  if (value instanceof ArrayBuffer) {
    const bytes = new Uint8Array(value);
    return `ArrayBuffer: ${printNumbers(bytes)} (${bytes.length} ${bytes.length === 1 ? 'byte' : 'bytes'})`;
  }
  if (isTypedArray(value)) {
    const size = value.BYTES_PER_ELEMENT;
    const items = size === 1 ? 'bytes' : `${size}-byte items`;
    return `${value.constructor.name}: ${printNumbers(value)} (${value.length} ${items})`;
  }
  // Outside a browser Element may not exist, and instanceof alone would then throw.
  if (typeof Element !== 'undefined' && value instanceof Element) {
    return `<${value.tagName.toLowerCase()} ... />`;
  }
  return undefined;
}

function isTypedArray(value: object): value is Uint8Array {
  // A DataView is a view too, but it has no items that could be listed.
  return ArrayBuffer.isView(value) && !(value instanceof DataView);
}

function printNumbers(numbers: Uint8Array): string {
  // Twelve items print as the first ten and an ellipsis, exactly ten without one. As subarray only
  // makes a view, a large array is not copied.
  return `[${Array.from(numbers.subarray(0, 10)).join(', ')}${numbers.length > 10 ? '…' : ''}]`;
}
