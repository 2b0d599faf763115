/*
 * Reads a template into a list of nodes, where blocks hold lists of their own. `parseNodes` and
 * the block functions call one another, so nested blocks are nested calls. A list stops in front
 * of a closing or alternative part without taking it, and the function that began the block then
 * checks that it is the right one. Expressions, arithmetic and conditions go to their own parsers
 * with the same reader.
 */
import type {
  ArithmeticNode,
  EachNode,
  ElseIfNode,
  ElseNode,
  IfNode,
  ReduceNode,
  TemplateNode,
} from '../template-node';
import { parseArithmetic } from './parse-arithmetic';
import { parseCondition } from './parse-condition';
import { parseExpression } from './parse-expression';
import { parseProperty } from './parse-property';
import type { TokenReader } from './token-reader';

/** Reads up to the end of the text or of the block around; there is no block with an empty body. */
export function parseNodes(tokens: TokenReader): TemplateNode[] {
  const nodes = [parseNode(tokens)];
  while (!tokens.atEnd && !isAtBlockPart(tokens)) nodes.push(parseNode(tokens));
  return nodes;
}

function isAtBlockPart(tokens: TokenReader): boolean {
  // The part's name follows the opening braces, so the second token decides. Parts of other blocks
  // stop the list too: "{{/if}}" in an each block ends the body and then fails in `expectPart`.
  return ['/if', '/each', '/reduce', '#elif(', '#else'].includes(tokens.peek(1)!);
}

function parseNode(tokens: TokenReader): TemplateNode {
  const literal = tokens.accept('literal');
  if (literal) return { _type: 'NON_EXPRESSION', value: literal.value };
  tokens.expect('open');
  if (tokens.accept('@each(')) return parseEach(tokens);
  if (tokens.accept('@reduce(')) return parseReduce(tokens);
  if (tokens.accept('@if(')) return parseIf(tokens);
  // The reader marks arithmetic with a token of its own. The cast holds only where an operation
  // follows, since `parseArithmetic` may also return a lone number or property.
  const node = tokens.accept('arithmetic')
    ? (parseArithmetic(tokens) as ArithmeticNode)
    : parseExpression(tokens);
  tokens.expect('close');
  return node;
}

/** "{{@each(Task.items) => t}}{{ t.Name }}{{/each}}" */
function parseEach(tokens: TokenReader): EachNode {
  const entity = parseProperty(tokens);
  tokens.expect(')');
  const localVar = parseLoopVariable(tokens);
  tokens.expect('close');
  return { _type: 'EACH', entity, localVar, template: parseBody(tokens, '/each') };
}

/** "{{@reduce(Task.items, 0) => t}}{{ t.Duration }}{{/reduce}}" */
function parseReduce(tokens: TokenReader): ReduceNode {
  tokens.skipBlanks();
  const entity = parseProperty(tokens);
  tokens.skipBlanks();
  tokens.expect(',');
  tokens.skipBlanks();
  // A whole number: the fraction would be a separate token, so "0.5" fails at the parenthesis
  // expected next.
  const start = Number(tokens.expect('number').value);
  tokens.expect(')');
  const localVar = parseLoopVariable(tokens);
  tokens.skipBlanks();
  tokens.expect('close');
  return { _type: 'REDUCE', entity, start, localVar, template: parseBody(tokens, '/reduce') };
}

function parseLoopVariable(tokens: TokenReader): string {
  tokens.skipBlanks();
  tokens.expect('=>');
  tokens.skipBlanks();
  return tokens.expect('loopVariable').value;
}

/** "{{@if(Task.Status == 5)}}a{{#elif(Task.Status == 6)}}b{{#else}}c{{/if}}" */
function parseIf(tokens: TokenReader): IfNode {
  const condition = parseBlockCondition(tokens);
  const template = parseNodes(tokens);
  const elseIfs: ElseIfNode[] = [];
  while (acceptPart(tokens, '#elif(')) {
    // Both calls move the reader, so the condition must stay before the template.
    elseIfs.push({ _type: 'ELSE_IF', condition: parseBlockCondition(tokens), template: parseNodes(tokens) });
  }
  // Without an `#else` this is false, and spreading it below adds no `fallback` field at all.
  const fallback = acceptPart(tokens, '#else') && parseElse(tokens);
  // Nothing but the end may follow the `#else` body, so a later `#elif` is refused.
  expectPart(tokens, '/if');
  return { _type: 'IF', condition, template, elseIfs, ...(fallback && { fallback }) };
}

function parseBlockCondition(tokens: TokenReader) {
  const condition = parseCondition(tokens);
  tokens.skipBlanks();
  tokens.expect(')');
  tokens.expect('close');
  return condition;
}

function parseElse(tokens: TokenReader): ElseNode {
  tokens.expect('close');
  return { _type: 'ELSE', template: parseNodes(tokens) };
}

function parseBody(tokens: TokenReader, end: '/each' | '/reduce'): TemplateNode[] {
  const template = parseNodes(tokens);
  expectPart(tokens, end);
  return template;
}

function acceptPart(tokens: TokenReader, part: string): boolean {
  // Both tokens are compared before either is taken; otherwise a failed try would use up the
  // braces that the next `acceptPart` or `expectPart` needs.
  if (tokens.peek() !== 'open' || tokens.peek(1) !== part) return false;
  tokens.take();
  tokens.take();
  return true;
}

function expectPart(tokens: TokenReader, part: string): void {
  tokens.expect('open');
  tokens.expect(part);
  tokens.expect('close');
}
