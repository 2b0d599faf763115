/*
 * Sends template sources through parser and renderer together and compares the printed text.
 * `render` parses a source, insists that nodes came out and supplies the identifiers under keys
 * such as `Task.Value`; most tests hand it just the values they vary. One test calls both steps
 * itself, because it passes an `orElse` that collects the failures.
 */
import { parseTemplate } from '../syntax/parse-template';
import { renderTemplate } from './render-template';

/**
 * The gaps matter: `b` has no Status, which a loop binds as null, and the null Duration of `c`
 * adds nothing to a sum, so 30 + 45 + 0 gives 75.
 */
const tasks = [
  { Name: 'a', Duration: 30, Status: 2 },
  { Name: 'b', Duration: 45 },
  { Name: 'c', Duration: null, Status: 3 },
];
const rows = [{ Task: { Nr: 1 }, Customer: { Name: 'Rossi' } }, { Task: { Nr: 2 } }];

function render(source: string, values: Record<string, unknown> = {}): string {
  const { templateAst } = parseTemplate(source);
  // The parser answers a source it can't read with an empty list, which renders as no text.
  // Without this check a misspelt source would pass wherever no text is expected.
  expect(templateAst).not.toEqual([]);
  // `values` comes last, so a test can replace the default lists under their own keys.
  const identifiers = new Map(Object.entries({ 'Task.items': tasks, 'Task.groups': rows, ...values }));
  return renderTemplate(templateAst, { identifiers });
}

it.each<[unknown, string]>([
  ['text', 'text'],
  [1e21, '1e+21'],
  [0.5, '0.5'],
  [false, 'false'],
  [null, ''],
  [new Date(0), ''],
  [['a', null, 2, {}], 'a,,2,[object Object]'],
  [{ Id: 'x', At: new Date(0) }, '{"Id":"x","At":"1970-01-01T00:00:00.000Z"}'],
])('prints %j as %j', (value, text) => {
  expect(render('{{ Task.Value }}', { 'Task.Value': value })).toBe(text);
});

it('prints a date so that it reads back as the same moment', () => {
  // Months count from zero, so 4 is May. The date has no milliseconds, which its printed text
  // would lose on the way back.
  const date = new Date(2024, 4, 1, 9, 30);
  const text = render('{{ Task.Value }}', { 'Task.Value': date });
  expect(text).toMatch(/^Wed May 01 2024 09:30:00 GMT[+-]\d{4}/);
  expect(new Date(text)).toEqual(date);
});

it.each<[string, string]>([
  ['{{ Output.Record.Name }}', 'Ann'],
  ['{{ Output.Record.At }}', '1970-01-01T00:00:00.000Z'],
  ['{{ Output.Record.Missing.Name }}', ''],
  ['{{ Output.Record.constructor.name }}', ''],
  ['{{ Output.Record.Empty | formatCurrency }}', ''],
  ['{{ Task.constructor }}', ''],
])('%j finds %j inside a record', (source, text) => {
  // The key is `Output.Record`, and the names after it are followed inside the record. A date
  // found there becomes ISO text before `textOfValue` sees it, so even the epoch is printed.
  const record = { Name: 'Ann', At: new Date(0), Empty: null };
  expect(render(source, { 'Output.Record': record })).toBe(text);
});

// In a sum a null field still takes part in arithmetic: 30 - 25.1, 45 - 25.1 and 0 - 25.1 add up
// to -0.3. An item whose condition fails adds 0 instead of ending the sum.
it.each<[string, string]>([
  ['{{@each(Task.items) => t}}{{ t.Name }}, {{/each}}', 'a, b, c, '],
  ['{{@each(Task.groups) => g}}{{ g.Task.Nr }}{{ g.Customer.Name }};{{/each}}', '1Rossi;2;'],
  ['{{@each(Task.items) => t}}{{@if(t.Status == null)}}{{ t.Name }}{{/if}}{{/each}}', 'b'],
  [
    '{{@each(Task.items) => t}}{{@each(Task.groups) => g}}{{ t.Name }}{{ g.Task.Nr }} {{/each}}{{/each}}',
    'a1 a2 b1 b2 c1 c2 ',
  ],
  ['{{@each(Task.items) => t}}{{ t.Status * 2 }};{{/each}}', '4;0;6;'],
  ['{{@each(Task.Name) => t}}a{{/each}}', ''],
  ['{{@reduce(Task.items, 0) => t}}{{ t.Duration }}{{/reduce}}', '75'],
  ['{{@reduce(Task.items, 0) => t}}{{ t.Duration - 25.1 }}{{/reduce}}', '-0.3'],
  ['{{@reduce(Task.items, 5) => t}}{{ t.Name }}{{/reduce}}', '5'],
  ['{{@reduce(Task.items, 0) => t}}{{@if(Status == 1)}}1{{#else}}2{{/if}}{{/reduce}}', '0'],
  ['{{@reduce(Task.Name, 7) => t}}1{{/reduce}}', '7'],
])('%j goes through a list: %j', (source, text) => expect(render(source)).toBe(text));

it.each([
  [1, 'low'],
  [5, 'middle'],
  [9, 'high'],
])('chooses the branch for %i: %s', (status, text) => {
  // The first branch that holds wins: 1 is below 3 and below 6, yet prints "low".
  const source = '{{@if(Task.Status < 3)}}low{{#elif(Task.Status < 6)}}middle{{#else}}high{{/if}}';
  expect(render(source, { 'Task.Status': status })).toBe(text);
});

it('lets a condition that cannot be decided fail', () => {
  // A name with neither entity nor loop variable has no identifier here and throws, whereas a
  // field missing from a loop item is null and can be compared.
  expect(() => render('{{@if(Status == 2)}}x{{/if}}')).toThrow('could not get value of key "__.Status"');
});

it('goes on without what fails, for those who ask for it', () => {
  const { templateAst } = parseTemplate(
    "{{@each(Task.items) => t}}{{@if(Status == 2)}}x{{#elif(t.Status == 2)}}{{ t.Name }}{{/if}}{{/each}}{{ Task.Sum | formatCurrency('de', 'money') }}",
  );
  const failures: unknown[] = [];
  // The substitute is false for a condition, so the search goes on to the `#elif`, and the
  // unformatted value for a pipe.
  const orElse = <T>(compute: () => T, substitute: T): T => {
    try {
      return compute();
    } catch (failure) {
      failures.push(failure);
      return substitute;
    }
  };
  const identifiers = new Map<string, unknown>([
    ['Task.items', tasks],
    ['Task.Sum', 12.5],
  ]);
  expect(renderTemplate(templateAst, { identifiers, orElse })).toBe('a12.5');
  // The first condition fails once for each of the three items, and the unknown currency once
  // more: 3 + 1 = 4.
  expect(failures).toHaveLength(4);
});

// Null counts as 0 in a sum but undefined gives NaN, and text joins instead of adding: '1' + 2 is
// "12".
it.each<[string, unknown, unknown, string]>([
  ['{{ 2 * Task.A }}', 30, null, '60'],
  ['{{ Task.A + Task.B }}', 1, 2, '3'],
  ['{{ Task.A + Task.B }}', '1', 2, '12'],
  ['{{ Task.A + Task.B }}', 1, null, '1'],
  ['{{ Task.A + Task.B }}', 1, undefined, 'NaN'],
  ['{{ Task.A + Task.B + 5 }}', 10, '', '15'],
  ['{{ Task.A + Task.B }}', 10.1, 20.2, '30.3'],
  ['{{ Task.A - Task.B }}', '10.005', 10, '0.005'],
  ['{{ (Task.A - Task.B) * 1000000 }}', 10.005, 10, '5000'],
  ['{{ Task.A - Task.B }}', '5', '', '5'],
  ['{{ Task.A / Task.B }}', 1, 0, 'Infinity'],
  ['{{ Task.A || Task.B - 0 }}', '', 4, '4'],
  ['{{ -Task.A * 2 }}', 4, null, '-8'],
])('%j with %j and %j is %j', (source, a, b, text) => {
  expect(render(source, { 'Task.A': a, 'Task.B': b })).toBe(text);
});

// Durations wrap at a day: 1500 minutes are 25 hours and print as 01:00:00, and -1 second as
// 23:59:59. The default of `pluck` replaces a City that can't be reached, not one that is null.
it.each<[string, unknown, string]>([
  ['length', [1, 2], '2'],
  ['length', 'abc', '3'],
  ['length', { a: 1 }, '1'],
  ['length', 5, '0'],
  ['sum', [1, '2.5', null, 'x', true], '3.5'],
  ['sum', [20.3, -20], '0.3'],
  ['sum', 'x', 'x'],
  [
    "pluck('Address.City', '?')",
    [{ Address: { City: 'Ulm' } }, { Address: null }, { Address: { City: null } }],
    'Ulm,?,',
  ],
  ["pluck('constructor')", [{}], ''],
  ["pluck('Duration') | sum", tasks, '75'],
  ["replaceAll('a', '$&')", 'banana', 'b$&n$&n$&'],
  ["replaceAll('', '-')", 'abc', 'a-b-c'],
  ['formatCurrency', 1234.5, '1.234,50\u00a0€'],
  ['formatCurrency', '', '0,00\u00a0€'],
  ['formatCurrency', 'abc', 'abc'],
  ["formatCurrency('en', 'USD')", 2.345, '$2.35'],
  ['formatDuration', 3725, '01:02:05'],
  ["formatDuration('minutes')", 1500, '01:00:00'],
  ['formatDuration', -1, '23:59:59'],
  ['formatDuration', 'soon', 'soon'],
  ['formatDistance', 1234, '1.23'],
  ["formatDistance('mi', '1')", 1609.344, '1'],
  ["formatDistance('km', 0)", 1234, '1.23'],
  ["formatDistance('ft')", 1234, '1234'],
  ["filterByCondition('Status == 2') | length", tasks, '1'],
  ["filterByCondition('Task.Nr > 1') | length", rows, '1'],
  ["filterByCondition('Status is empty') | pluck('Name')", tasks, 'b'],
])('the pipe %s makes %j to %j', (pipe, value, text) => {
  expect(render(`{{ Task.Value | ${pipe} }}`, { 'Task.Value': value })).toBe(text);
});

it('fails for an unknown currency', () => {
  expect(() => render("{{ Task.Value | formatCurrency('de', 'money') }}", { 'Task.Value': 1 })).toThrow(
    RangeError,
  );
});
