import { fittingValue } from '../../layout/form/fitting-value';
import type { FormElement } from '../../layout/form/form-elements';
import { elementsIn, findElementIn } from '../../layout/model/find-element';
import type { LayoutFieldset, LayoutSection, LayoutTemplate } from '../../layout/model/layout-template';
import { toReportValue } from '../data/report-value';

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

/** What the fields show that follow the call, by their ids and as the rows of a report hold it. */
export function presetsIn(layout: LayoutTemplate): ReadonlyMap<string, string> {
  const following = elementsIn(layout).filter(
    ({ config }) => config['followsCall'] === true,
  ) as readonly FormElement[];
  return new Map(
    following.map((element) => {
      const { initialValue, defaultValue = '' } = element.config;
      return [element.outputId, toReportValue(fittingValue(element, initialValue ?? defaultValue)) ?? ''];
    }),
  );
}
