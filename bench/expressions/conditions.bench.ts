import jsonLogic, { type RulesLogic } from 'json-logic-js';
import { evaluateCondition } from '../../src/expressions/conditions/evaluate-condition';
import { parseTemplate } from '../../src/expressions/templates/syntax/parse-template';
import type { IfNode } from '../../src/expressions/templates/template-node';
import { compare } from '../compare';

/** Two junctions, three comparisons and five properties. */
const text = '(Task.Status == 4 or Task.Priority >= Customer.Priority) and Task.Name != Customer.Name';
const { condition } = parseTemplate(`{{@if(${text})}}x{{/if}}`).templateAst[0] as IfNode;

const rule: RulesLogic = {
  and: [
    {
      or: [
        { '===': [{ var: 'Task.Status' }, 4] },
        { '>=': [{ var: 'Task.Priority' }, { var: 'Customer.Priority' }] },
      ],
    },
    { '!==': [{ var: 'Task.Name' }, { var: 'Customer.Name' }] },
  ],
};

const data = { Task: { Status: 5, Priority: 3, Name: 'Pump' }, Customer: { Priority: 2, Name: 'Rossi' } };
const identifiers = new Map<string, unknown>(
  Object.entries(data).flatMap(([entity, record]) =>
    Object.entries(record).map(([field, value]) => [`${entity}.${field}`, value]),
  ),
);

const evaluateOurs = () => evaluateCondition(condition, { identifiers });
const evaluateTheirs = () => jsonLogic.apply(rule, data) as boolean;

if (evaluateOurs() !== evaluateTheirs()) throw new Error('The two conditions differ.');
compare('A condition of ten nodes', evaluateOurs, 'json-logic-js', evaluateTheirs);
