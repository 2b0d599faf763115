/*
 * Compares the node trees and variable lists that `parseTemplate` gives with expected ones. Small
 * builders put the expected nodes together, and the tables run through whole templates, conditions
 * wrapped in an if block, and sources that give nothing. A mistake in a source raises no error but
 * empties both lists, so it shows up here as a difference in the result.
 */
import { parseTemplate } from './parse-template';

/**
 * The arguments run from the property outwards, the reverse of the written path: "x.Customer.Name"
 * is `property('Name', 'Customer', 'x')`. A falsy `e` or `l` leaves its field out.
 */
const property = (p: string, e?: string, l?: string) => ({
  _type: 'PROPERTY_VALUE',
  ...(l && { l }),
  ...(e && { e }),
  p,
});
/**
 * `_type` must follow the spread, or the one from `property` would win.
 */
const expression = (p: string, e?: string, l?: string) => ({
  ...property(p, e, l),
  _type: 'EXPRESSION',
  pipes: [],
});
const text = (value: string) => ({ _type: 'NON_EXPRESSION', value });
const number = (value: number) => ({ _type: 'NUMBER', value });
const arithmetic = (op: string, l: unknown, r: unknown) => ({ _type: 'ARITHMETIC', op, l, r });
const comparison = (l: unknown, bin: string, r: unknown) => ({ _type: 'BINARY', bin, l, r });
const pipe = (func: string, ...args: unknown[]) => ({ _type: 'PIPE', func, args });

// Some braces stay plain text: arithmetic after "Total: ", and an expression with two blanks after
// its opening braces. In "1.5 - (Task.A - -Task.B) / 2" the division ends up below the outer
// subtraction, and the inner minus becomes 0 - Task.B.
it.each<[string, unknown[]]>([
  ['Hello {{ Task.Name }}', [text('Hello '), expression('Name', 'Task')]],
  ['{{Name}}\n{{x.Customer.Name}}', [expression('Name'), text('\n'), expression('Name', 'Customer', 'x')]],
  ['{{ Output.Record.Name }}', [{ ...expression('Record', 'Output'), pSubPath: ['Name'] }]],
  [
    "{{ Task.Name | replaceAll(' ', '-') | length }}",
    [{ ...expression('Name', 'Task'), pipes: [pipe('replaceAll', ' ', '-'), pipe('length')] }],
  ],
  [
    "{{ Task.items | filterByCondition('Status == 2') }}",
    [
      {
        ...expression('items', 'Task'),
        pipes: [pipe('filterByCondition', comparison(property('Status'), '==', 2))],
      },
    ],
  ],
  ['{{ 2 * Task.Duration }}', [arithmetic('MULTIPLY', number(2), property('Duration', 'Task'))]],
  [
    '{{ t.Paid || t.Total - 0 }}',
    [
      arithmetic(
        'SUBTRACT',
        arithmetic('DEFAULT', property('Paid', '', 't'), property('Total', '', 't')),
        number(0),
      ),
    ],
  ],
  [
    '{{ 1.5 - (Task.A - -Task.B) / 2 }}',
    [
      arithmetic(
        'SUBTRACT',
        number(1.5),
        arithmetic(
          'DIVIDE',
          arithmetic(
            'SUBTRACT',
            property('A', 'Task'),
            arithmetic('SUBTRACT', number(0), property('B', 'Task')),
          ),
          number(2),
        ),
      ),
    ],
  ],
  [
    '{{@each(Task.items) => t}}{{ t.Name }}, {{/each}}',
    [
      {
        _type: 'EACH',
        entity: property('items', 'Task'),
        localVar: 't',
        template: [expression('Name', '', 't'), text(', ')],
      },
    ],
  ],
  [
    '{{@if(Task.Status === 5)}}a{{#elif(!Task.Name)}}b{{#else}}c{{/if}}',
    [
      {
        _type: 'IF',
        condition: comparison(property('Status', 'Task'), '==', 5),
        template: [text('a')],
        elseIfs: [
          {
            _type: 'ELSE_IF',
            condition: { _type: 'FALSY_CHECK', v: property('Name', 'Task') },
            template: [text('b')],
          },
        ],
        fallback: { _type: 'ELSE', template: [text('c')] },
      },
    ],
  ],
  ['Total: {{ 2 * Task.Duration }}', [text('Total: {{ 2 * Task.Duration }}')]],
  ['{{  Task.Name }}', [text('{{  Task.Name }}')]],
])('parses %j', (source, nodes) => {
  expect(parseTemplate(source).templateAst).toEqual(nodes);
});

// The parentheses keep the `or` below the `and`, which would otherwise bind tighter. In
// "now(-1d2h)" the one minus covers day and hour, and the minutes not given are 0.
it.each<[string, unknown]>([
  ['Task.Name is not empty', { _type: 'TRUTHY_CHECK', v: property('Name', 'Task') }],
  [
    'datetime(Task.DateFrom) <= now(-1d2h)',
    comparison({ _type: 'DATE_CAST', func: 'datetime', args: property('DateFrom', 'Task') }, '<=', {
      _type: 'NOW_FUNC',
      args: { subtract: true, day: 1, hour: 2, minute: 0 },
    }),
  ],
  [
    '[Field Service].[Due on] != null and (!!A or B is empty)',
    {
      _type: 'AND',
      l: comparison(property('Due on', 'Field Service'), '!=', null),
      r: {
        _type: 'OR',
        l: { _type: 'TRUTHY_CHECK', v: property('A') },
        r: { _type: 'FALSY_CHECK', v: property('B') },
      },
    },
  ],
  [
    'exists T = Task, C = Customer: T.Nr == C.Nr',
    {
      _type: 'QUANTIFICATION',
      q: 'exists',
      vars: [
        { x: 'T', e: 'Task' },
        { x: 'C', e: 'Customer' },
      ],
      exp: comparison(property('Nr', 'T'), '==', property('Nr', 'C')),
    },
  ],
])('parses the condition %j', (source, condition) => {
  // `toMatchObject` looks only at the fields named, so the rest of the if node doesn't matter. The
  // body "a" is needed because an empty one wouldn't parse.
  expect(parseTemplate(`{{@if(${source})}}a{{/if}}`).templateAst).toMatchObject([{ condition }]);
});

it.each([
  '',
  'a {{ b',
  '{{ Task.A + Task.B | formatCurrency }}',
  '{{ Task.Paid || Task.Total }}',
  '{{@if( Task.Status == 5)}}a{{/if}}',
  '{{@if(Task.Status == 5)}}{{/if}}',
  '{{@each(Task.items) => t}}a{{/if}}',
  '{{@each(Task.items) => sumA}}a{{/each}}',
  '{{ Task.items | length() }}',
  '{{ Task.items | shout }}',
])('finds no template in %j', (source) => {
  expect(parseTemplate(source)).toEqual({ variables: [], templateAst: [] });
});

it('lists what must be fetched, as often as it occurs, without the fields of loop items', () => {
  const source =
    '{{@each(Task.items) => t}}{{ t.Name }}{{@if(Task.Status == t.Status)}}{{ Task.Status }}{{/if}}{{/each}}';
  // `Task.Status` appears twice, once from the condition as a property and once from the output as
  // an expression. `t.Name` and `t.Status` belong to the loop variable and are left out, while the
  // list itself, `Task.items`, comes first.
  expect(parseTemplate(source).variables).toEqual([
    property('items', 'Task'),
    property('Status', 'Task'),
    expression('Status', 'Task'),
  ]);
});
