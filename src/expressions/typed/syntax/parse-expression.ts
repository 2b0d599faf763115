/*
 * Turns the text of an expression into a tree, and replaces each reference to a definition by the
 * tree of that definition's text. The way down is recursive: the parse calls back through the
 * context given to the tokens, and the callback parses the definition with the place of the
 * reference put in front of the include stack. Inside a definition errors are thrown, so that they
 * end the parses around it; at each level they are caught and handed back as a value.
 */
import { quoteText } from '../inspection/quote-text';
import { composeMessage } from '../source/compose-message';
import { ExpressionError } from '../source/expression-error';
import { SourceRange } from '../source/source-range';
import { suggestSimilarNames } from '../source/suggest-similar-names';
import type { ExpressionNode } from './expression-node';
import { parseTokens } from './parse-tokens';
import { describeSyntaxError } from './syntax-error';
import { tokenize } from './tokenize';

type Definitions = ReadonlyMap<string, string>;

/**
 * The tree of an expression, or what is wrong with its text. The include stack holds the places that led here
 * by "definitions.name", innermost first.
 */
export function parseExpression(
  source: string | SourceRange,
  definitions: Definitions = new Map(),
  includeStack: readonly SourceRange[] = [],
): ExpressionNode | ExpressionError {
  const codeRange = SourceRange.from(source);
  const getDefinition = (name: string, range: SourceRange) =>
    parseDefinition(name, definitions, [range, ...includeStack]);
  try {
    const result = parseTokens(tokenize({ codeRange, getDefinition }));
    // A tree node has a "kind" and a syntax failure has none, which is what tells the two results
    // apart.
    if ('kind' in result) return result;
    return new ExpressionError(() => {
      const { message, range } = describeSyntaxError(result, codeRange);
      return { message, rangeStack: [range, ...includeStack] };
    });
  } catch (failure) {
    // Raised inside a definition, with a range stack that already leads back to the outermost
    // source, so it passes through unchanged.
    if (failure instanceof ExpressionError) return failure;
    throw failure;
  }
}

/** Throws an `ExpressionError`, which ends the parse around it too. */
function parseDefinition(
  name: string,
  definitions: Definitions,
  rangeStack: readonly [SourceRange, ...SourceRange[]],
): ExpressionNode {
  const [{ code }, ...around] = rangeStack;
  // Must come before the definition is parsed, or a cycle would recurse without end. Each
  // reference gets a stack of its own, so using one definition twice side by side is no cycle.
  if (around.some((range) => range.code === code)) {
    const path = rangeStack.map((range) => range.code).reverse();
    throw new ExpressionError(() => ({
      message: `Definition depends on itself: ${path.join(' -> ')}`,
      rangeStack,
    }));
  }
  const text = definitions.get(name);
  if (text === undefined) {
    throw new ExpressionError(() => ({
      message: composeMessage([
        `Unknown definition ${quoteText(name)}.`,
        suggestSimilarNames(name, definitions.keys()),
      ]),
      rangeStack,
    }));
  }
  const node = parseExpression(text, definitions, rangeStack);
  if (node instanceof ExpressionError) throw node;
  return node;
}
