import type { TemplateNode, TextNode } from '../../../expressions/templates/template-node';
import { escapeXml } from '../../../sync/messages/xml-elements';
import type { ContentKind } from './external-call';

/** Puts the mark before and behind every value that the template inserts; sums in it are numbers, and safe. */
export function markInsertions(nodes: readonly TemplateNode[], mark: string): TemplateNode[] {
  const markText: TextNode = { _type: 'NON_EXPRESSION', value: mark };
  const markInside = <Node extends { readonly template: readonly TemplateNode[] }>(node: Node): Node => ({
    ...node,
    template: markInsertions(node.template, mark),
  });
  return nodes.flatMap((node): TemplateNode[] => {
    switch (node._type) {
      case 'EXPRESSION':
      case 'ARITHMETIC':
        return [markText, node, markText];
      case 'EACH':
        return [markInside(node)];
      case 'IF': {
        const elseIfs = node.elseIfs.map(markInside);
        return [
          { ...markInside(node), elseIfs, ...(node.fallback && { fallback: markInside(node.fallback) }) },
        ];
      }
      default:
        return [node];
    }
  });
}

/**
 * Joins the pieces of a body, of which every second one was inserted. What a customer or technician typed stays text
 * there, whatever it holds; only a whole structure at a place for one is taken over as it is.
 */
export function joinBody(pieces: readonly string[], kind: ContentKind): string {
  let written = '';
  return pieces
    .map((piece, at) => {
      if (at % 2 === 0) {
        written += piece;
        return piece;
      }
      const isWholeBody = pieces.every((other, place) => place === at || !other.trim());
      if (kind === 'text' || isWholeBody) return piece;
      return kind === 'json' ? insertInJson(piece, written) : insertInXml(piece, written);
    })
    .join('');
}

function insertInJson(value: string, before: string): string {
  if (isInsideJsonText(before)) return JSON.stringify(value).slice(1, -1);
  return !value.trim() || isJson(value) ? value : JSON.stringify(value);
}

/** An odd number of quotation marks that no backslash belongs to. */
function isInsideJsonText(before: string): boolean {
  const marks = before.replace(/\\./gs, '').split('"').length - 1;
  return marks % 2 === 1;
}

function isJson(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}

function insertInXml(value: string, before: string): string {
  const isInsideCdata = before.lastIndexOf('<![CDATA[') > before.lastIndexOf(']]>');
  return isInsideCdata ? value.replaceAll(']]>', ']]]]><![CDATA[>') : escapeXml(value);
}
