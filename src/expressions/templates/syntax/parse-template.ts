import { listTemplateProperties } from '../list-template-properties';
import type { TemplateNode, VariableNode } from '../template-node';
import { parseNodes } from './parse-nodes';
import { tokenize } from './template-tokens';
import { TokenReader, UnexpectedToken } from './token-reader';

export interface ParsedTemplate {
  /** What must be fetched before the template can be rendered; loops supply their own variables. */
  readonly variables: readonly VariableNode[];
  /** Empty for a text that is no template from its first to its last character. */
  readonly templateAst: readonly TemplateNode[];
}

const noTemplate: ParsedTemplate = { variables: [], templateAst: [] };

/** The texts of a workflow come again for every row of a list and after every change. */
const knownTexts = new Map<string, ParsedTemplate>();
const mostKnownTexts = 500;

/** Never fails: whoever shows the text shows it unchanged, braces included, when it is no template. */
export function parseTemplate(text: string): ParsedTemplate {
  const known = knownTexts.get(text);
  if (known) return known;
  if (knownTexts.size === mostKnownTexts) knownTexts.clear();
  const parsed = parseAfresh(text);
  knownTexts.set(text, parsed);
  return parsed;
}

function parseAfresh(text: string): ParsedTemplate {
  try {
    const tokens = new TokenReader(tokenize(text));
    const templateAst = parseNodes(tokens);
    if (!tokens.atEnd) return noTemplate;
    return { templateAst, variables: listTemplateProperties(templateAst).filter(({ l }) => l == null) };
  } catch (error) {
    if (error instanceof UnexpectedToken) return noTemplate;
    throw error;
  }
}
