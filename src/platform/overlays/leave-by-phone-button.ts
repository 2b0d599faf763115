import type { BackButtonEvent } from '@ionic/core';

/** The kit closes its dialogs with 100. */
const beforeKit = 101;

/** The kit's own mark on an answer that changes nothing; what is alone has to be read. */
const wayOut = '[data-way-out], .alert-button-role-cancel:not(:only-child)';

/**
 * Where a tap beside a dialog does nothing, or a short message stands over it, the kit gives the phone's own button to
 * the page behind. In place of that it does what the tap or the way out in the dialog does, and nothing where there is
 * neither.
 */
export function leaveByPhoneButton(document: Document): void {
  document.addEventListener('ionBackButton', (event) => {
    const dialogs = document.querySelectorAll<HTMLIonModalElement>(
      ':is(ion-modal, ion-popover, ion-alert, ion-action-sheet, ion-loading):not(.overlay-hidden)',
    );
    const dialog = [...dialogs].at(-1);
    if (!dialog) return;
    const leave = () => {
      if (dialog.backdropDismiss) void dialog.dismiss(undefined, 'backdrop');
      else dialog.querySelector<HTMLElement>(wayOut)?.click();
    };
    (event as BackButtonEvent).detail.register(beforeKit, leave);
  });
}
