import { roundTo } from '../values/numbers';

const byteUnits = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB'];

export function splitFileName(fileName: string): { name: string; extension: string } {
  const point = fileName.lastIndexOf('.');
  return point < 0
    ? { name: fileName, extension: '' }
    : { name: fileName.slice(0, point), extension: fileName.slice(point + 1) };
}

/** A name without an extension gets a point at its end. */
export function lowerCaseExtension(fileName: string): string {
  const { name, extension } = splitFileName(fileName);
  return `${name}.${extension.toLowerCase()}`;
}

/** The empty text for no bytes at all. */
export function formatByteSize(bytes: number): string {
  const exponent = Math.floor(Math.log2(bytes) / 10);
  const unit = byteUnits[exponent];
  return unit ? `${roundTo(bytes / 1024 ** exponent)} ${unit}` : '';
}
