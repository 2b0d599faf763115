import { roundTo } from '../values/numbers';

const byteUnits = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB'];

export function splitFileName(fileName: string): { name: string; extension: string } {
  const point = fileName.lastIndexOf('.');
  return point < 0
    ? { name: fileName, extension: '' }
    : { name: fileName.slice(0, point), extension: fileName.slice(point + 1) };
}

export function joinFileName(name: string, extension: string | null): string {
  return extension ? `${name}.${extension}` : name;
}

/** A name without an extension gets a point at its end. */
export function lowerCaseExtension(fileName: string): string {
  const { name, extension } = splitFileName(fileName);
  return `${name}.${extension.toLowerCase()}`;
}

/**
 * The last segment of a name that may come as a path; null when nothing is left that can name a file. Whatever a path
 * is made of passes here, or "../7/x.pdf" would leave its folder.
 */
export function toPlainFileName(name: string): string | null {
  const plain = name.split(/[/\\]/).at(-1) ?? '';
  return ['', '.', '..'].includes(plain) || plain.includes('\0') ? null : plain;
}

export function isPlainFileName(name: string): boolean {
  return toPlainFileName(name) === name;
}

/** The empty text for no bytes at all. */
export function formatByteSize(bytes: number): string {
  const exponent = Math.floor(Math.log2(bytes) / 10);
  const unit = byteUnits[exponent];
  return unit ? `${roundTo(bytes / 1024 ** exponent)} ${unit}` : '';
}
