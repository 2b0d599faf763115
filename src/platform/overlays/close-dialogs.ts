/**
 * Closes every page and popover over the screen. Those of a call that has to be left, such as a catalogue, would lie over
 * what comes then and change nothing any more. Messages stay. Done when whoever opened them goes on.
 */
export async function closeDialogs(): Promise<void> {
  const dialogs = document.querySelectorAll<HTMLIonModalElement | HTMLIonPopoverElement>(
    'ion-modal, ion-popover',
  );
  await Promise.all([...dialogs].map((dialog) => dialog.dismiss()));
}
