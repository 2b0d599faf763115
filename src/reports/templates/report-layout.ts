import type { LayoutFieldset, LayoutSection, LayoutTemplate } from '../../layout/model/layout-template';

/** A screen whose foot is left to whoever shows it. */
export function layoutOf(fieldsets: readonly LayoutFieldset[]): LayoutTemplate {
  const main: LayoutSection = { type: 'main', config: {}, fieldsets };
  const footer: LayoutSection = { type: 'footer', config: { edge: 'fade' }, fieldsets: [] };
  return { breakpoints: [{ sections: [main, footer] }] };
}
