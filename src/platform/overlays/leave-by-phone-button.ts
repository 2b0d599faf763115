import type { BackButtonEvent } from '@ionic/core';

/** The kit closes its dialogs with 100. */
const beforeKit = 101;

/** The kit's own mark on an answer that changes nothing; what is alone has to be read. */
const wayOut = '[data-way-out], .alert-button-role-cancel:not(:only-child)';

/**
 * Where a tap beside a dialog does nothing, the kit gives the phone's own button to the page behind it. In place of that
 * it does what the way out in the dialog does, and nothing where there is none.
 */
export function leaveByPhoneButton(document: Document): void {
  document.addEventListener('ionBackButton', (event) => {
    const dialogs = document.querySelectorAll<HTMLIonModalElement>(
      ':is(ion-modal, ion-popover, ion-alert, ion-action-sheet, ion-loading):not(.overlay-hidden)',
    );
    const dialog = [...dialogs].at(-1);
    if (!dialog || dialog.backdropDismiss) return;
    const leave = () => dialog.querySelector<HTMLElement>(wayOut)?.click();
    (event as BackButtonEvent).detail.register(beforeKit, leave);
  });
}
