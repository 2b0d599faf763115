import { isFocusLost } from './find-focused';

/** Pages, and what the workflow shows on them; not what is only a frame around others. */
const screens =
  ':is(ion-router-outlet > .ion-page, oxel-activity-loader > *):not(:has(oxel-activity-loader))';

/** What the workflow has laid out for the screen itself, not for the entries of a list. */
const texts = 'oxel-user-task-layout > * > oxel-user-task-section oxel-text';

/** Opened from the side menu, over whatever screen is shown. */
const menuOverPages = 'ion-app > oxel-floating-menu button';

/** Kept for later, or below a dialog or the menu: these lead back when they close. */
const outOfReach = '[inert], [aria-hidden=true], .ion-page-hidden, .ion-page-invisible';

/**
 * Leads a keyboard and a screen reader into the screen that is shown. What led to it has gone with the screen before, and
 * their place with it. The reader says what it is.
 *
 * @param changed what shows something new: whoever works beside it stays there
 */
export function focusScreen(changed: HTMLElement = document.body): void {
  const menu = document.querySelector<HTMLElement>(menuOverPages);
  if (menu) return menu.focus();
  const screen = [...document.querySelectorAll<HTMLElement>(screens)].find(
    (found) => changed.contains(found) && !found.closest(outOfReach),
  );
  if (!screen) return;
  screen.role = 'group';
  screen.ariaLabel = nameOf(screen);
  screen.tabIndex = -1;
  screen.style.outline = 'none';
  screen.focus({ preventScroll: true });
}

/** Its page can have one title for all the steps of a call: what the step is stands on top of it as a heading. */
function nameOf(screen: HTMLElement): string {
  const page = screen.closest('ion-router-outlet > *');
  const heading = [...screen.querySelectorAll<HTMLElement & { textType?: string }>(texts)].find(
    ({ textType }) => textType === 'heading',
  );
  const parts = [
    page?.querySelector('oxel-title')?.textContent,
    heading?.textContent,
    page?.querySelector('oxel-stepper')?.ariaLabel,
  ];
  return [...new Set(parts.map((part) => part?.trim()))].filter(Boolean).join(', ');
}

/** For what closes, or comes, while somebody may be at work already. */
export function focusScreenIfLost(): void {
  if (isFocusLost()) focusScreen();
}

/** The side menu of a tablet stays beside the page that it has opened. */
export function focusPage(): void {
  if (isFocusLost() || document.activeElement?.closest('ion-menu')) focusScreen();
}
