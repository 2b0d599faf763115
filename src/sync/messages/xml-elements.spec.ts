import { escapeXml, toXmlElements } from './xml-elements';

describe('escapeXml', () => {
  it.each([
    ['a<b & c', 'a&lt;b &amp; c'],
    ['a &amp; b', 'a &amp; b'],
    ["R&D's", 'R&amp;D&apos;s'],
    ['&#38; "x"', '&amp;#38; &quot;x&quot;'],
  ])('writes %j as %j', (text, escaped) => expect(escapeXml(text)).toBe(escaped));

  it('drops what no XML document may hold and keeps tabs, line ends and pictograms', () => {
    expect(escapeXml('A\u0000B\u001D1\u000B2\uFFFE\uD83D\t\r\n\u{1F600}')).toBe('AB12\t\r\n\u{1F600}');
  });
});

describe('toXmlElements', () => {
  it('writes records, lists of one-member records and empty values without anything between them', () => {
    const body = {
      Nr: 7,
      Packages: [{ Identcode: 'P1' }, { Identcode: 'P2' }],
      Text: undefined,
      Done: false,
    };
    expect(toXmlElements(body, 'Delivery')).toBe(
      '<Delivery><Nr>7</Nr><Packages><Identcode>P1</Identcode><Identcode>P2</Identcode></Packages>' +
        '<Text></Text><Done>false</Done></Delivery>',
    );
  });
});
