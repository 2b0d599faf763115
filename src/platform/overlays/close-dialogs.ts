type Overlay = HTMLElement & { dismiss(): Promise<boolean> };

/** The class of pages and questions that are about the whole day, whichever call is at hand. */
export const pageOfDay = 'page-of-day';

/** The class of dialogs that wait until what they were opened from is shown again. */
export const covered = 'covered-dialog';

const pagesOverScreen = `:is(ion-modal:not(.${pageOfDay}), ion-popover)`;

/**
 * Closes the pages and popovers over the screen. Those of a call that has to be left, such as a catalogue, would lie over
 * what comes then and change nothing any more. Messages stay. Done when whoever opened them goes on.
 */
export function closeDialogs(): Promise<void> {
  return closeAll(`${pagesOverScreen}:not(.${covered})`);
}

/** The same for those covered by something urgent. */
export function closeCoveredDialogs(): Promise<void> {
  return closeAll(`${pagesOverScreen}.${covered}`);
}

/** Messages and questions as well: nobody shall answer for the one who was logged in before. */
export function closeDialogsAndQuestions(): Promise<void> {
  return closeAll('ion-modal, ion-popover, ion-alert, ion-action-sheet');
}

export function closeMessage(id: string): Promise<void> {
  return closeAll(`ion-alert#${id}`);
}

async function closeAll(kinds: string): Promise<void> {
  const overlays = document.querySelectorAll<Overlay>(kinds);
  await Promise.all([...overlays].map((overlay) => overlay.dismiss()));
}
