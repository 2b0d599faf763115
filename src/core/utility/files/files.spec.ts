/*
 * Covers the file helpers: base64 and data URLs, file names, sizes and MIME types. Much of it pins
 * what comes back for input that doesn't fit, since these functions answer with an empty text,
 * null or the input itself instead of throwing.
 */
import { base64Decode, base64DecodeUtf8, base64EncodeUtf8, base64ToBlob } from './base64';
import { blobToDataUrl, splitDataUrl, toDataUrl } from './data-url';
import {
  formatByteSize,
  isPlainFileName,
  lowerCaseExtension,
  splitFileName,
  toPlainFileName,
} from './file-names';
import { getFileExtension, getMimeType } from './mime-types';

// "w7w=" holds the two UTF-8 bytes of "ü", so plain decoding shows two characters. "/A==" is the
// single byte 0xFC, which is no UTF-8 and falls back to one character per byte.
it('keeps every character through base64', () => {
  const text = 'Größe 5 € 🚚';
  expect(base64DecodeUtf8(base64EncodeUtf8(text))).toBe(text);
  expect(base64Decode('w7w=')).toBe('Ã¼');
  expect(base64DecodeUtf8('/A==')).toBe('ü');
  expect([base64Decode('§'), base64DecodeUtf8('§'), base64DecodeUtf8('')]).toEqual(['', '', '']);
});

it('reads data URLs and bare data', async () => {
  expect(splitDataUrl('data:image/png;base64,AAA=')).toEqual({ mimeType: 'image/png', base64: 'AAA=' });
  expect(splitDataUrl('data:text/plain;charset=utf-8;base64,QQ==')).toEqual({
    mimeType: 'text/plain',
    base64: 'QQ==',
  });
  // Without a semicolon straight after the type, nothing counts as a head, so even texts that
  // begin with "data:" come back whole.
  for (const bare of ['AAA=', 'data:AAA', 'data:,A;B']) {
    expect(splitDataUrl(bare)).toEqual({ mimeType: '', base64: bare });
  }
  expect(toDataUrl('AAA=', 'image/png')).toBe('data:image/png;base64,AAA=');
  expect(toDataUrl('data:image/png;base64,AAA=', 'text/plain')).toBe('data:image/png;base64,AAA=');
  expect(await blobToDataUrl(base64ToBlob('w7w=', 'text/x-note'))).toBe('data:text/x-note;base64,w7w=');
});

it('names files and their types', () => {
  expect(lowerCaseExtension('Bild.1.JPG')).toBe('Bild.1.jpg');
  expect(lowerCaseExtension('Bild')).toBe('Bild.');
  expect(splitFileName('Bild')).toEqual({ name: 'Bild', extension: '' });
  expect(['jpg', 'a.JPEG', 'docx', 'xyz1'].map(getMimeType)).toEqual([
    'image/jpeg',
    'image/jpeg',
    'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    null,
  ]);
  // The package knows "jpg" as well; "jpeg" comes out because the application's own map is applied
  // last.
  expect(['image/jpeg', 'application/octet-stream', 'a/b'].map(getFileExtension)).toEqual([
    'jpeg',
    'bin',
    null,
  ]);
});

// The unit is the whole part of log2(bytes) / 10: 1023 stays below 1 and remains in bytes. For 0
// the logarithm is -Infinity, which finds no unit.
it.each([
  [0, ''],
  [1023, '1023 B'],
  [1024, '1 KB'],
  [1024 ** 3, '1 GB'],
  [1_600_000, '1.53 MB'],
])('writes %i bytes as %j', (bytes, text) => expect(formatByteSize(bytes)).toBe(text));

it.each([
  ['Bild 1.jpg', 'Bild 1.jpg'],
  ['..a..jpg', '..a..jpg'],
  ['../7/x.pdf', 'x.pdf'],
  ['C:\\Temp\\x.pdf', 'x.pdf'],
  ['x/..', null],
  ['.', null],
  ['', null],
  ['x.pdf/', null],
  ['x\0.pdf', null],
])('stores a file named %j as %j', (name, plain) => {
  expect(toPlainFileName(name)).toBe(plain);
  // A name is plain only if it comes back unchanged, so each null row must be refused too.
  expect(isPlainFileName(name)).toBe(name === plain);
});
