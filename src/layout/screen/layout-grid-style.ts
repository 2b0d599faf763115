import { isDefined } from '../../core/utility/values/type-tests';
import type { LayoutGrid, TemplateLayout } from '../model/layout-template';

const usualColumns = 4;

/** Equal columns, as a CSS `grid-template-columns`. */
export function getLayoutGridStyle(grid: LayoutGrid | undefined): string {
  return `repeat(${grid?.fieldsetColumns ?? usualColumns}, minmax(0, 1fr))`;
}

/**
 * The cells that an element takes, as a CSS `grid-area`. Without a place it goes where there is room; one that doesn't
 * even say how large it is gets a line of its own.
 */
export function getLayoutGridItemStyle(layout: TemplateLayout | undefined): string {
  if (!layout) return 'auto / 1 / auto / -1';
  const { x, y, width, height } = layout;
  const start = (cell: number | null | undefined) => (isDefined(cell) ? cell + 1 : 'auto');
  return `${start(y)} / ${start(x)} / span ${height} / span ${width}`;
}
