import { XMLParser, XMLValidator } from 'fast-xml-parser';
import { decodeReferences } from './decode-references';
import type { TemplateElement } from './template-element';

/** The parser's record of an element: its children under its tag, its attributes under ":@". */
type XmlNode = Readonly<Record<string, readonly XmlNode[]>>;

const parser = new XMLParser({
  preserveOrder: true,
  ignoreAttributes: false,
  attributeNamePrefix: '',
  ignoreDeclaration: true,
  ignorePiTags: true,
  processEntities: false,
  trimValues: false,
  parseAttributeValue: false,
  parseTagValue: false,
});

/** The element "report" with its pages. Fails on a document that is cut off: half a report is none. */
export function readTemplateXml(text: string): TemplateElement {
  // The parser takes no declaration behind an empty line.
  const xml = text.trimStart();
  const flaw = XMLValidator.validate(xml);
  if (flaw !== true) throw new Error(`Report template: ${flaw.err.msg} (line ${flaw.err.line})`);
  const root = elementsIn(parser.parse(xml)).find(({ $type }) => $type === 'report');
  if (!root?.pages.length) throw new Error('Report template: there is no "report" with a "page".');
  return root;
}

function elementsIn(nodes: readonly XmlNode[]): TemplateElement[] {
  return nodes.flatMap((node) => {
    const tag = Object.keys(node).find((name) => name !== ':@');
    return tag === undefined || tag === '#text' ? [] : [toElement(tag, node)];
  });
}

function toElement(tag: string, node: XmlNode): TemplateElement {
  const children = elementsIn(node[tag]);
  return {
    ...attributesOf(node),
    $type: tag,
    pages: children.filter(({ $type }) => $type === 'page'),
    cmplx: children.find(({ $type }) => $type === 'cmplx'),
    children: children.filter(({ $type }) => $type !== 'page' && $type !== 'cmplx'),
  };
}

/** A line break as such is a blank in an attribute; one that is meant stands there as a reference. */
function attributesOf(node: XmlNode): Readonly<Record<string, string>> {
  const attributes = (node[':@'] ?? {}) as unknown as Readonly<Record<string, string>>;
  return Object.fromEntries(
    Object.entries(attributes).map(([name, value]) => [
      name,
      decodeReferences(value.replace(/[\t\n\r]/g, ' ')),
    ]),
  );
}
