import Handlebars from 'handlebars';
import { getIdentifierKey } from '../../src/expressions/conditions/identifier-key';
import { renderTemplate } from '../../src/expressions/templates/rendering/render-template';
import { parseTemplate } from '../../src/expressions/templates/syntax/parse-template';
import { compare } from '../compare';

const task = {
  Id: 'A-1001',
  Name: 'Rossi',
  Street: 'Hafenstraße 7',
  City: 'Bremen',
  Status: 5,
  items: [{ Name: 'Filter' }, { Name: 'Pump' }, { Name: 'Valve' }, { Name: 'Hose' }],
};

const source =
  '{{Task.Id}}: {{Task.Name}}, {{Task.Street}}, {{Task.City}} ({{Task.Status}}) ' +
  '{{@if(Task.Status)}}under way{{#else}}waiting{{/if}}: ' +
  '{{@each(Task.items) => t}}{{t.Name}}, {{/each}}';

const handlebars = Handlebars.compile(
  '{{Task.Id}}: {{Task.Name}}, {{Task.Street}}, {{Task.City}} ({{Task.Status}}) ' +
    '{{#if Task.Status}}under way{{else}}waiting{{/if}}: ' +
    '{{#each Task.items}}{{Name}}, {{/each}}',
  { noEscape: true },
);

const renderOurs = () => {
  const { variables, templateAst } = parseTemplate(source);
  const identifiers = new Map<string, unknown>();
  for (const variable of variables) {
    identifiers.set(getIdentifierKey(variable), task[variable.p as keyof typeof task]);
  }
  return renderTemplate(templateAst, { identifiers });
};
const renderTheirs = () => handlebars({ Task: task });

if (renderOurs() !== renderTheirs()) throw new Error(`${renderOurs()} is not ${renderTheirs()}`);
compare('A text with five fields, a condition and a loop', renderOurs, 'Handlebars', renderTheirs);
