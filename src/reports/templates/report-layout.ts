import { findElementIn } from '../../layout/model/find-element';
import type { LayoutFieldset, LayoutSection, LayoutTemplate } from '../../layout/model/layout-template';

/** A screen whose foot is left to whoever shows it. */
export function layoutOf(fieldsets: readonly LayoutFieldset[]): LayoutTemplate {
  const main: LayoutSection = { type: 'main', config: {}, fieldsets };
  const footer: LayoutSection = { type: 'footer', config: { edge: 'fade' }, fieldsets: [] };
  return { breakpoints: [{ sections: [main, footer] }] };
}

/** The label of an input on a report's screen. */
export function labelIn(layout: LayoutTemplate, id: string): string | undefined {
  // The interpreter has written it out.
  return findElementIn(layout, id)?.config.label as string | undefined;
}
