/*
 * Checks that the label wins over the name, even when empty, and what is left without both.
 */
import { getEntityLabel } from './get-entity-label';

it.each([
  [{ localizedLabel: 'Pause', Name: 'Break' }, 'Pause'],
  [{ localizedLabel: '', Name: 'Break' }, ''],
  [{ Name: 'Break' }, 'Break'],
  [{ Nr: 1 }, ''],
])('names %o "%s"', (record, label) => {
  expect(getEntityLabel(record)).toBe(label);
});
