/** Pixels: three for each point of the list, as on the sharpest phones. */
const side = 144;

/**
 * The middle of a photo as a small picture, a data URL. Fails for a kind that the browser can't draw. An element would
 * do too, but browsers keep what it has drawn: fifty megabytes of each photo.
 */
export async function drawPreview(photo: Blob): Promise<string> {
  // Most photos are a third longer than high.
  const bitmap = await createImageBitmap(photo, { resizeWidth: (side * 4) / 3, resizeQuality: 'medium' });
  const { width, height } = bitmap;
  const cut = Math.min(width, height);
  const canvas = Object.assign(document.createElement('canvas'), { width: side, height: side });
  canvas
    .getContext('2d')!
    .drawImage(bitmap, (width - cut) / 2, (height - cut) / 2, cut, cut, 0, 0, side, side);
  bitmap.close();
  return canvas.toDataURL('image/jpeg');
}
