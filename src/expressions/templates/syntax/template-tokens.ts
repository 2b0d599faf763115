import moo from 'moo';
import { valuePipeNames } from '../template-node';

const close: moo.Rule = { match: /\s?\}\}/, next: 'text', lineBreaks: true };
const blanks = /[ \t]+/;
const paths = {
  loopEntityPath: /[a-z]\w*\.[A-Za-z]\w*\.[A-Za-z]\w*/,
  loopPath: /[a-z]\w*\.[A-Za-z]\w*/,
  entityPath: /[A-Z]\w*\.[A-Za-z]\w*/,
};

/**
 * The rules of a state are tried in their order, and the first that matches wins, however short its match.
 * So braces that open nothing stay text, and "sumA" is the pipe "sum" followed by an "A".
 */
const lexer = moo.states({
  text: {
    open: { match: /\{\{\s?(?=[@/#]?[A-Za-z0-9(-])/, next: 'expression', lineBreaks: true },
    literal: { match: /[^]+?(?=\{\{\s?[@/#]?[A-Za-z]|(?![^]))/, lineBreaks: true },
    invalid: moo.error,
  },
  expression: {
    close,
    ')': ')',
    '#else': '#else',
    '#elif(': { match: '#elif(', next: 'condition' },
    '@if(': { match: '@if(', next: 'condition' },
    '@each(': '@each(',
    '@reduce(': '@reduce(',
    '/if': '/if',
    '/reduce': '/reduce',
    '/each': '/each',
    /** Takes no characters: an operator ahead of the next quote or end says how to read what follows. */
    arithmetic: { match: /(?=[^}"'*/+-]*[*/+-])/, next: 'arithmetic' },
    ...paths,
    subPath: /(?:\.[A-Za-z]\w*)+/,
    '|': '|',
    '(': '(',
    '=>': '=>',
    '.': '.',
    ',': ',',
    number: /[0-9]+/,
    filterStart: { match: /filterByCondition\(['"]/, next: 'condition' },
    pipe: [...valuePipeNames],
    quoted: { match: /'[^']*'|"[^"]*"/, lineBreaks: true },
    truth: ['true', 'false'],
    loopVariable: /[a-z]\w*/,
    word: /[A-Z]\w*/,
    blanks,
    invalid: moo.error,
  },
  condition: {
    close,
    filterEnd: { match: /['"]\)(?=\s?(?:\}\}|\|))/, next: 'expression' },
    blanks,
    integer: /0|-?[1-9][0-9]*/,
    quoted: /"(?:[^\r\n"\\]|\\["\\])*"|'(?:[^\r\n'\\]|\\['\\])*'/,
    '(': '(',
    ')': ')',
    '.': '.',
    ':': ':',
    ',': ',',
    ...paths,
    now: 'now',
    cast: ['datetime', 'date', 'time'],
    d: 'd',
    h: 'h',
    m: 'm',
    equality: ['===', '!==', '==', '!='],
    '!': '!',
    ordering: ['<=', '<', '>=', '>'],
    not: 'not',
    or: ['or', '||'],
    and: ['and', '&&'],
    is: 'is',
    empty: 'empty',
    truth: ['true', 'false'],
    null: 'null',
    quantifier: ['exists', 'forall'],
    '=': '=',
    word: /[A-Z]\w*/,
    bracketed: /\[[^\]\r\n]+\]/,
    invalid: moo.error,
  },
  arithmetic: {
    close,
    '*': '*',
    '/': '/',
    '+': '+',
    '-': '-',
    number: /[0-9]+/,
    '(': '(',
    ')': ')',
    '.': '.',
    '||': '||',
    blanks,
    ...paths,
    invalid: moo.error,
  },
});

export type Token = moo.Token;

export function tokenize(text: string): Token[] {
  return Array.from(lexer.reset(text));
}
