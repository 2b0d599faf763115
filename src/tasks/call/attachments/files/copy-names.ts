import { joinFileName, splitFileName } from '../../../../core/utility/files/file-names';

interface Named {
  readonly fullName: string;
}

/** Some phones can't tell "IMG_1.JPG" from "IMG_1.jpg"; a file of the very name comes first. */
export function findDouble<File extends Named>(files: readonly File[], name: string): File | undefined {
  return (
    files.find(({ fullName }) => fullName === name) ??
    files.find(({ fullName }) => fullName.toLowerCase() === name.toLowerCase())
  );
}

/** a.pdf, a(1).pdf, a(2).pdf and so on: the first that no file has. */
export function freeCopyName(files: readonly Named[], name: string): string {
  let candidate = getNextCopyName(name);
  while (findDouble(files, candidate)) candidate = getNextCopyName(candidate);
  return candidate;
}

export function getNextCopyName(fileName: string): string {
  const { name, extension } = splitFileName(fileName);
  const counted = name.replace(/\((\d{1,9})\)/, (_group, count: string) => `(${Number(count) + 1})`);
  return joinFileName(counted === name ? `${name}(1)` : counted, extension);
}
