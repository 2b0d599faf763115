import {
  getBase64FromUrl,
  getObjectFromString,
  isConfigLink,
  isConfigText,
  processConfigLinkData,
} from './config-link';

/**
 * Takes a text through both steps: splitting it into pairs, then converting them and filling the
 * gaps with defaults.
 */
const read = (text: string) => processConfigLinkData(getObjectFromString(text));

it('knows a configuration link by the beginning of its text, in any letter case', () => {
  expect(isConfigLink(`#${btoa('AppSettings?Server=s')}`)).toBe(true);
  // The text has 20 characters, so its Base64 ends in '=', which is escaped to %3D here and must
  // be unescaped before decoding.
  expect(isConfigLink(`#${encodeURIComponent(btoa('appsettings?Server=s'))}`)).toBe(true);
  expect(isConfigLink('#/root-process')).toBe(false);
  expect(isConfigText('Server=evil')).toBe(false);
});

// The lone percent sign in the third link makes decoding fail, so that link is split as it stands.
it.each([
  ['app://host/path?cGF5', 'cGF5'],
  ['app://host%3Fa?cGF5%3D', 'cGF5='],
  ['app://host/100%?cGF5', 'cGF5'],
  ['app://#cGF5%3D', 'cGF5='],
  ['app://cGF5', 'cGF5'],
  ['cGF5', undefined],
])('finds the content of %s', (link, content) => expect(getBase64FromUrl(link)).toBe(content));

// Only the keys named in a row are compared. '8443abc' is read as 8443, and -1 stays in Port but
// not in the URL, which takes ports above 0 only.
it.each([
  ['Server=s', { URL: 'https://s', Server: 's', Port: 0, FMExtID: '', Locale: 'en', SSL: true }],
  ['Server=s&Port=8443abc&FMExtID=R17&Locale=de', { URL: 'https://s:8443', FMExtID: 'R17', Locale: 'de' }],
  ['Server=s&Port=-1&SSL=0', { URL: 'http://s', Port: -1, SSL: false }],
  ['Server=s&SSL', { URL: 'http://s' }],
  ['Server=s&SSL=TRUE', { URL: 'http://s' }],
  ['Server=s&SSL=1\n', { URL: 'https://s' }],
  ['server=s', { Server: '' }],
  ['Server=a=b&Server=c=d', { Server: 'c' }],
  ['Server=s#x', { URL: 'https://s' }],
  ['Locale=xx', { Locale: 'en' }],
  ['Locale=zh', { Locale: 'zh' }],
  ['Locale=de-AT', { Locale: 'de' }],
  ['Locale=../../x', { Locale: 'en' }],
])('reads "appsettings?%s"', (text, expected) => {
  expect(read(`appsettings?${text}`)).toMatchObject(expected);
});
