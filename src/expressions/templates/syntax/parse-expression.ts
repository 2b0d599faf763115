/*
 * Reads a value between braces: a property, perhaps a path into the record it holds, and then the
 * pipes in the order in which they are applied. `parseNode` takes the braces around it.
 */
import type { ExpressionNode, PipeNode, ValuePipeName } from '../template-node';
import { parseDecimal } from './parse-arithmetic';
import { parseCondition } from './parse-condition';
import { parseProperty } from './parse-property';
import type { TokenReader } from './token-reader';

/** "Task.items | filterByCondition('Status == 2') | pluck('Name')" */
export function parseExpression(tokens: TokenReader): ExpressionNode {
  const property = parseProperty(tokens);
  // The token begins with a dot, which is cut off before splitting: ".Customer.Name" becomes
  // Customer and Name.
  const subPath = tokens.accept('subPath');
  const pipes: PipeNode[] = [];
  while (tokens.acceptPastBlanks('|')) {
    tokens.skipBlanks();
    pipes.push(parsePipe(tokens));
  }
  tokens.skipBlanks();
  return {
    ...property,
    _type: 'EXPRESSION',
    ...(subPath && { pSubPath: subPath.value.slice(1).split('.') }),
    pipes,
  };
}

function parsePipe(tokens: TokenReader): PipeNode {
  // The quoted condition of this pipe is read as tokens and kept as a tree, unlike the text
  // arguments of the others.
  if (tokens.accept('filterStart')) {
    const condition = parseCondition(tokens);
    tokens.expect('filterEnd');
    return { _type: 'PIPE', func: 'filterByCondition', args: [condition] };
  }
  const func = tokens.expect('pipe').value as ValuePipeName;
  // An opened parenthesis needs an argument, so "length()" fails while "length" is fine.
  return { _type: 'PIPE', func, args: tokens.accept('(') ? parseArguments(tokens) : [] };
}

/** At least one; the commas between them may be missing. */
function parseArguments(tokens: TokenReader): (string | number)[] {
  const args: (string | number)[] = [];
  do {
    args.push(parseArgument(tokens));
    tokens.skipBlanks();
    tokens.accept(',');
    tokens.skipBlanks();
  } while (!tokens.accept(')'));
  return args;
}

function parseArgument(tokens: TokenReader): string | number {
  return tokens.accept('quoted')?.value.slice(1, -1) ?? parseDecimal(tokens);
}
