import { type ReadResult, type ReaderOptions, prepareZXingModule, readBarcodes } from 'zxing-wasm/reader';

const options: ReaderOptions = {
  formats: [
    'Aztec',
    'Codabar',
    'Code39Std',
    'Code93',
    'Code128',
    'DataMatrix',
    'EAN8',
    'EAN13',
    'ITF',
    'MaxiCode',
    'PDF417',
    'QRCode',
    'DataBar',
    'DataBarExp',
    'UPCA',
    'UPCE',
  ],
  maxNumberOfSymbols: 1,
  textMode: 'Plain',
};

/** The reader is a file of the application's own, fetched with the first picture. */
prepareZXingModule({ overrides: { locateFile: (file) => new URL(file, document.baseURI).href } });

/** The first code in a picture, if any. */
export async function findCode(picture: ImageData | Blob): Promise<ReadResult | undefined> {
  const [code] = await readBarcodes(picture, options);
  return code && { ...code, text: numberOfArticle(code) };
}

/** Articles are known by the figures of their code; the library fills those of some kinds up to equal length. */
function numberOfArticle({ format, text, extra }: ReadResult): string {
  if (format === 'UPCE') return (JSON.parse(extra) as { UPCE: string }).UPCE;
  if (format === 'EAN13') return text.replace(/^0/, '');
  return format === 'DataBarOmni' ? text.replace(/^01/, '') : text;
}
