/*
 * Filters and sorts a few joined rows, each a group of records under entity names, by a condition
 * and by a property.
 */
import type { ConditionNode } from '../../state/oxel/definitions/condition-node';
import { compareByEntityProperty, createConditionPredicate } from './entity-group-rows';

const rows = [{ Task: { Nr: 1, Name: 'b' } }, { Customer: { Nr: 4 } }, { Task: { Nr: 2, Name: 'a' } }];

describe('joined rows', () => {
  it('are tested by a condition; a missing record reads as nothing', () => {
    const isNamedB: ConditionNode = {
      _type: 'BINARY',
      bin: '==',
      l: { _type: 'PROPERTY_VALUE', e: 'Task', p: 'Name' },
      r: 'b',
    };
    expect(rows.map(createConditionPredicate(isNamedB))).toEqual([true, false, false]);
    // The throw comes while the predicate is made, before it has seen a row.
    expect(() => createConditionPredicate('Task.Name' as never)).toThrow('Invalid AST.');
  });

  it.each([
    [false, [2, 0, 1]],
    [true, [1, 0, 2]],
  ])('are ordered by a property, descending: %s', (descending, order) => {
    const sorted = [...rows].sort(compareByEntityProperty('Task', 'Name', descending));
    expect(sorted.map((row) => rows.indexOf(row))).toEqual(order);
  });

  it('are ordered by a date in the order of time, not of the names of days', () => {
    // These days are a Monday, a Sunday and a Tuesday: sorted by `String(date)`, "Mon", "Sun",
    // "Tue", they would stay 4, 3, 5. `asDateText` makes them ISO texts, which gives 3, 4, 5.
    const days = [4, 3, 5].map((day) => ({ Task: { Nr: day, DateFrom: new Date(2024, 2, day) } }));
    const sorted = days.toSorted(compareByEntityProperty('Task', 'DateFrom'));
    expect(sorted.map(({ Task }) => Task.Nr)).toEqual([3, 4, 5]);
  });
});
