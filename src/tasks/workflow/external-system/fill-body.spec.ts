import { renderTemplate } from '../../../expressions/templates/rendering/render-template';
import { parseTemplate } from '../../../expressions/templates/syntax/parse-template';
import type { ContentKind } from './external-call';
import { joinBody, markInsertions } from './fill-body';

function fill(template: string, kind: ContentKind, values: Record<string, unknown>): string {
  const { templateAst } = parseTemplate(template);
  expect(templateAst).not.toEqual([]);
  const identifiers = new Map(Object.entries(values));
  return joinBody(
    renderTemplate(markInsertions(templateAst, '§mark§'), { identifiers }).split('§mark§'),
    kind,
  );
}

const typed = 'He said "no", \\ left\n</name><admin>';
const values = {
  'Task.Name': typed,
  'Task.Status': 4,
  'Task.Empty': '',
  'Task.items': [{ Name: 'a"b' }, { Name: 'c' }],
  'Output.Data': { id: 7, text: '"x"' },
  'Output.Json': '{"id":7}',
};

it.each<[string, unknown]>([
  ['{"name": "{{ Task.Name }}", "status": {{ Task.Status }}}', { name: typed, status: 4 }],
  ['{"name": {{ Task.Name }}, "next": "{{ Task.Status }}"}', { name: typed, next: '4' }],
  [
    '{"data": {{ Output.Data }}, "json": {{ Output.Json }}}',
    { data: { id: 7, text: '"x"' }, json: { id: 7 } },
  ],
  ['{"data": "{{ Output.Data }}"}', { data: '{"id":7,"text":"\\"x\\""}' }],
  ['{{ Output.Json }}', { id: 7 }],
  [
    '{"sum": {{ Task.Status * 2 }}, "quoted \\" {{ Task.Empty }}": {"deep": {"er": 1}}}',
    { sum: 8, 'quoted " ': { deep: { er: 1 } } },
  ],
  [
    '["first"{{@each(Task.items) => t}}, {"n": "{{ t.Name }}"}{{/each}}]',
    ['first', { n: 'a"b' }, { n: 'c' }],
  ],
  ['{"s": "{{@if(Task.Status == 4)}}{{ Task.Name }}{{#else}}x{{/if}}"}', { s: typed }],
])('fills the JSON body %s', (template, expected) => {
  expect(JSON.parse(fill(template, 'json', values))).toEqual(expected);
});

it.each([
  ['<name a="{{ Task.Name }}">{{ Task.Name }}</name>', typed],
  ['<name><![CDATA[{{ Task.Name }}]]></name>', typed],
])('fills the XML body %s', (template, expected) => {
  const { documentElement } = new DOMParser().parseFromString(fill(template, 'xml', values), 'text/xml');
  expect([documentElement.tagName, documentElement.textContent]).toEqual(['name', expected]);
});

it('takes over a whole XML body, and leaves plain text alone', () => {
  const xml = '<call id="7"/>';
  expect(fill(' {{ Output.Xml }}\n', 'xml', { 'Output.Xml': xml })).toBe(` ${xml}\n`);
  expect(fill('name={{ Task.Name }}', 'text', values)).toBe(`name=${typed}`);
});
