import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import { collectConditionIdentifiers } from './collect-condition-identifiers';
import { evaluateCondition } from './evaluate-condition';

const isBeforeNow: ConditionNode = {
  _type: 'BINARY',
  bin: '<',
  l: { _type: 'DATE_CAST', func: 'datetime', args: { _type: 'PROPERTY_VALUE', e: 'Task', p: 'DateFrom' } },
  r: { _type: 'NOW_FUNC', args: null },
};
const someDone: ConditionNode = {
  _type: 'QUANTIFICATION',
  q: 'exists',
  vars: [{ x: 'T', e: 'Task' }],
  exp: {
    _type: 'BINARY',
    bin: '==',
    l: { _type: 'PROPERTY_VALUE', e: 'T', p: 'Status' },
    r: { _type: 'PROPERTY_VALUE', e: 'Output', p: 'Status' },
  },
};

it('asks for what the evaluation needs', () => {
  const values = new Map<string, unknown>([
    ['Task.DateFrom.false', new Date(2024, 4, 1)],
    ['Task.Status.true', [{ Status: 4 }, { Status: 6 }]],
    ['Output.Status.false', 6],
  ]);
  const identifiers = new Map<string, unknown>();
  const quantifierSets = new Map<string, unknown>();
  const condition: ConditionNode = { _type: 'AND', l: isBeforeNow, r: someDone };

  collectConditionIdentifiers(
    condition,
    (...asked) => values.get(asked.join('.')),
    identifiers,
    quantifierSets,
  );

  expect([...identifiers.keys()]).toEqual(['Task.DateFrom', 'NOW_FUNC', 'Output.Status']);
  expect(identifiers.get('Task.DateFrom')).toMatch(/^2024-05-01T00:00:00[+-]\d\d:\d\d$/);
  expect([...quantifierSets.keys()]).toEqual(['Task']);
  expect(evaluateCondition(condition, { identifiers, quantifierSets })).toBe(true);
});

it('leaves out a property without an entity', () => {
  const identifiers = new Map<string, unknown>();
  const bare: ConditionNode = { _type: 'TRUTHY_CHECK', v: { _type: 'PROPERTY_VALUE', p: 'Status' } };
  collectConditionIdentifiers(bare, () => 1, identifiers, new Map());
  expect(identifiers.size).toBe(0);
});
