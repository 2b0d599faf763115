import { getLayoutGridItemStyle, getLayoutGridStyle } from './layout-grid-style';

it('has four columns unless the layout says otherwise', () => {
  expect(getLayoutGridStyle(undefined)).toContain('repeat(4,');
  expect(getLayoutGridStyle({ pageColumns: 12, fieldsetColumns: 6 })).toContain('repeat(6,');
});

it.each([
  [{ x: 2, y: 0, width: 2, height: 9 }, '1 / 3 / span 9 / span 2'],
  [{ width: 1, height: 4 }, 'auto / auto / span 4 / span 1'],
  [{ x: null, y: null, width: 2, height: 4 }, 'auto / auto / span 4 / span 2'],
  [undefined, 'auto / 1 / auto / -1'],
])('puts %j at %s', (layout, area) => expect(getLayoutGridItemStyle(layout)).toBe(area));
