/*
 * Checks two pipes by calling transform directly, without Angular's test bed.
 */
import { GetDisplayNamePipe } from './get-display-name.pipe';
import { StringMappingPipe } from './string-mapping.pipe';

// An empty label counts as a label; only a missing one gives way to the name.
it.each([
  [{ Name: 'Pump', localizedLabel: 'Pumpe' }, 'Pumpe'],
  [{ Name: 'Pump', localizedLabel: '' }, ''],
  [{ Name: 'Pump' }, 'Pump'],
  [{}, ''],
])('%j is called "%s"', (record, name) => {
  expect(new GetDisplayNamePipe().transform(record)).toBe(name);
});

// Inputs are compared strictly, so '1' misses the mapping of 1. The output 2 and the default 7 are
// no strings and are passed over.
it.each([
  [1, 'none', 'one'],
  ['1', 'none', 'none'],
  [2, 'none', 'none'],
  [3, 7, ''],
  [3, undefined, ''],
])('%j, or else %j, stands for "%s"', (value, defaultText, text) => {
  const mappings = [
    { input: 1, output: 'one' },
    { input: 2, output: 2 },
  ];
  expect(new StringMappingPipe().transform(value, mappings, defaultText)).toBe(text);
});
