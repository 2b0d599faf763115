import type { Page } from '@playwright/test';

/** Names what can be tapped and measures less than 44 pixels, editors of the gallery left aside. */
export function smallTargets(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    const small: string[] = [];
    const visit = (root: Document | ShadowRoot) => {
      for (const element of root.querySelectorAll<HTMLElement>('*')) {
        if (element.shadowRoot) visit(element.shadowRoot);
        if (
          !element.matches('a[href], button, ion-checkbox, ion-toggle, .oxel-field, summary, li[role=option]')
        )
          continue;
        // Of a date the whole frame is the target.
        const frame = element.closest('oxel-input-datetime')?.closest('.oxel-field');
        const { width, height } = (frame ?? element).getBoundingClientRect();
        const isShown = width > 0 && element.checkVisibility({ visibilityProperty: true });
        // The steps of a process share the width of the screen.
        const isLarge = height >= 43.5 && (width >= 43.5 || element.matches('.step'));
        if (isShown && !element.closest('oxel-exhibit > details') && !isLarge)
          small.push(`${element.className || element.localName} ${width}×${height}`);
      }
    };
    visit(document);
    return small;
  });
}
