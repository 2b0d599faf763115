/*
 * Parses the small part of XML that messages use into a tree of elements, by recursive descent.
 * The nested functions of parseXml share one position in the source, which moves forward only when
 * a pattern matches. Texts are unescaped as they are read, and faults are thrown as FormatError
 * with the path of the element.
 */
import { FormatError } from './format-error';

/** An element of a body: it holds either other elements or a text. */
export interface XmlElement {
  readonly name: string;
  readonly children: readonly XmlElement[];
  readonly text: string;
}

/**
 * Reads the XML that messages are written in: elements without attributes, no declaration, nothing
 * between them. Anything else is a fault of the sender and is refused.
 */
export function parseXml(source: string): XmlElement {
  let at = 0;
  const root = element('');
  if (at < source.length) throw unexpected(root.name, 'the end of the body');
  return root;

  function element(parent: string): XmlElement {
    const name = take(/<([A-Za-z_][\w.-]*)>/y)?.[1];
    if (name === undefined) throw unexpected(parent, 'an opening tag');
    const place = parent ? `${parent}/${name}` : name;
    const children: XmlElement[] = [];
    // An opening tag begins with "<" and no slash. Once there are children, text is no longer
    // read, so any text or blank between or after them fails at the closing tag.
    while (/^<[^/]/.test(source.slice(at, at + 2))) children.push(element(place));
    const text = children.length ? '' : readText(take(/[^<]*/y)?.[0] ?? '', place);
    if (!take(new RegExp(`</${name}>`, 'y'))) throw unexpected(place, `</${name}>`);
    return { name, children, text };
  }

  // The patterns passed in are sticky: they match exactly at the position or not at all. A failed
  // match leaves the position alone, so that unexpected can report it.
  function take(pattern: RegExp): RegExpExecArray | null {
    pattern.lastIndex = at;
    const match = pattern.exec(source);
    if (match) at = pattern.lastIndex;
    return match;
  }

  function unexpected(place: string, expected: string): FormatError {
    const found = at < source.length ? `"${source.slice(at, at + 20)}"` : 'nothing more';
    return new FormatError(place || 'body', `expected ${expected} at character ${at}, found ${found}`);
  }
}

const entities: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', apos: "'", quot: '"' };
/**
 * With the u flag a surrogate pair counts as one character, so only lone surrogates are caught,
 * along with control characters and U+FFFE and U+FFFF.
 */
const forbidden = /[^\t\n\r\u0020-\uD7FF\uE000-\uFFFD\u{10000}-\u{10FFFF}]/u;

function readText(escaped: string, place: string): string {
  const illegal = forbidden.exec(escaped)?.[0].codePointAt(0);
  if (illegal !== undefined)
    throw new FormatError(place, `holds the character ${illegal}, which XML forbids`);
  // The name is optional in the pattern so that a bare "&", as in "R&D", is found and refused as
  // well. Replacing in a single pass matters: "&amp;lt;" becomes "&lt;" and is not unescaped
  // again.
  return escaped.replace(/&(\w+;)?/g, (reference, name?: string) => {
    const character = name && entities[name.slice(0, -1)];
    if (!character) throw new FormatError(place, `holds "${reference}", which is no escaped character`);
    return character;
  });
}
