const font = '20px "Fira Sans", sans-serif';
const margin = 16;
const lineHeight = 36;

/**
 * A picture of a signature with a text below it, as a data URL.
 * @param quality of a JPEG, from 0 to 1
 */
export function generateSignatureImage(pad: HTMLCanvasElement, text: string, quality = 1): string {
  const type = 'image/jpeg';
  if (!text) return pad.toDataURL(type, quality);
  const picture = document.createElement('canvas');
  const context = picture.getContext('2d');
  if (!context) throw new Error('canvas context not found');
  context.font = font;
  const lines = wrapWords(text, pad.width - 2 * margin, (word) => context.measureText(`${word} `).width);
  Object.assign(picture, { width: pad.width, height: pad.height + lineHeight * lines.length });
  context.fillStyle = '#FFF';
  context.fillRect(0, 0, picture.width, picture.height);
  context.drawImage(pad, 0, 0);
  // A canvas forgets its font with every new size.
  Object.assign(context, { font, fillStyle: '#333', textBaseline: 'top' });
  lines.forEach((line, at) => context.fillText(line, margin, pad.height + margin + lineHeight * at));
  return picture.toDataURL(type, quality);
}

/** Fills line after line; a word that is wider than a line has one of its own. */
export function wrapWords(text: string, room: number, widthOf: (word: string) => number): string[] {
  const lines: string[][] = [[]];
  let width = 0;
  for (const word of text.split(' ')) {
    width += widthOf(word);
    if (width >= room && lines.at(-1)!.length) {
      lines.push([]);
      width = widthOf(word);
    }
    lines.at(-1)!.push(word);
  }
  return lines.map((words) => words.join(' '));
}
