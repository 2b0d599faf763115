/*
 * Checks the exact names that `placeOf` builds, where JSON writes absent parts as null and an
 * entry adds a fifth, and that a name read back yields itself.
 */
import { contextOfPlace, type LayoutContext, placeOf } from './layout-context';

describe('the name of a place, by which what was typed there is found again', () => {
  it.each<[string, LayoutContext, string]>([
    ['a screen', { activityGuid: 'a', parentGuid: 'p' }, '["a","p",null,null]'],
    [
      'the form of an entry',
      { activityGuid: 'a', parentGuid: 'p', entry: 'faults 2' },
      '["a","p",null,null,"faults 2"]',
    ],
  ])('stays the same from version to version: %s', (_, context, name) => {
    expect(placeOf(context)).toBe(name);
    expect(placeOf(contextOfPlace(name))).toBe(name);
  });
});
