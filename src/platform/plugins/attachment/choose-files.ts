import { blobToDataUrl } from '../../../core/utility/files/data-url';
import type { PickedFile } from './attachment.plugin';

/** The browser's own choice of files. Fails with "cancelled" when the user turns back, however long that takes. */
export function chooseFiles(onlyImages: boolean): Promise<readonly PickedFile[]> {
  const input = document.createElement('input');
  Object.assign(input, { type: 'file', multiple: true, hidden: true, accept: onlyImages ? 'image/*' : '' });
  // Some browsers forget an input that stands in no page while its dialog is open.
  document.body.append(input);
  const chosen = new Promise<File[]>((resolve, reject) => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])]));
    input.addEventListener('cancel', () => reject('cancelled'));
  });
  input.click();
  return chosen.then((files) => Promise.all(files.map(toPickedFile))).finally(() => input.remove());
}

/** What is too large or lies only in the cloud can't be read. */
async function toPickedFile(file: File): Promise<PickedFile> {
  const sharedFile = await blobToDataUrl(file).catch(() => '');
  return { name: file.name, modDate: file.lastModified, sharedFile };
}
