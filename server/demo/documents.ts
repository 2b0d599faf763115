import { mapTile } from '../services/map-tile';

/** A page of A4 with one line of text, as small as such a document can be. */
function pdfPage(text: string): Buffer {
  const drawing = `BT /F1 24 Tf 60 760 Td (${text}) Tj ET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${drawing.length}>>stream\n${drawing}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ].map((content, at) => `${at + 1} 0 obj${content}endobj\n`);
  const head = '%PDF-1.4\n';
  const places = objects.map((_, at) => head.length + objects.slice(0, at).join('').length);
  const rows = places.map((place) => `${String(place).padStart(10, '0')} 00000 n \n`).join('');
  const size = objects.length + 1;
  const body = head + objects.join('');
  return Buffer.from(
    `${body}xref\n0 ${size}\n0000000000 65535 f \n${rows}trailer<</Size ${size}/Root 1 0 R>>\n` +
      `startxref\n${body.length}\n%%EOF`,
    'latin1',
  );
}

/** What the office has put to the calls, by the number of the `Attachments` record. */
export function demoDocuments(): ReadonlyMap<number, string> {
  const sitePlan = mapTile('<LeafletMapProvider><x>3</x><y>5</y><z>9</z></LeafletMapProvider>');
  return new Map(
    [pdfPage('Circuit diagram hall 1'), sitePlan, sitePlan].map((content, at) => [
      at + 1,
      content.toString('base64'),
    ]),
  );
}
