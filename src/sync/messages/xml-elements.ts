import { isValidDate } from '../../core/dates/date-tests';
import { isDefined, isPlainObject, isString } from '../../core/utility/values/type-tests';

/** Writes a record's members as elements, a list's items one after another and any other value as text. */
export function toXmlElements(value: unknown, tag = ''): string {
  const content = contentOf(value);
  return tag ? `<${tag}>${content}</${tag}>` : content;
}

/** Text that is escaped already stays as it is. */
export function escapeXml(text: string): string {
  return text
    .replace(forbiddenCharacters, '')
    .replace(/&(?!(?:amp|lt|gt|apos|quot);)/g, '&amp;')
    .replace(/[<>'"]/g, (character) => entities[character]);
}

const entities: Readonly<Record<string, string>> = { '<': '&lt;', '>': '&gt;', "'": '&apos;', '"': '&quot;' };

/** One of them, say from a barcode, makes the whole document unreadable, and no escape allows it. */
const forbiddenCharacters = /[^\t\n\r\u{20}-\u{D7FF}\u{E000}-\u{FFFD}\u{10000}-\u{10FFFF}]/gu;

function contentOf(value: unknown): string {
  if (!isDefined(value)) return '';
  if (isString(value)) return escapeXml(value);
  if (Array.isArray(value)) return value.map((item) => toXmlElements(item)).join('');
  if (value instanceof Date) return isValidDate(value) ? value.toISOString() : '';
  if (isPlainObject(value)) {
    return Object.entries(value)
      .map(([name, member]) => toXmlElements(member, name))
      .join('');
  }
  return escapeXml(String(value));
}
