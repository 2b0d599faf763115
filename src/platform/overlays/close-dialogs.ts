/**
 * Closes every page and popover over the screen. Those of a call that has to be left, such as a catalogue, would lie over
 * what comes then and change nothing any more. Messages stay.
 */
export function closeDialogs(): void {
  const dialogs = document.querySelectorAll<HTMLIonModalElement | HTMLIonPopoverElement>(
    'ion-modal, ion-popover',
  );
  for (const dialog of dialogs) void dialog.dismiss();
}
