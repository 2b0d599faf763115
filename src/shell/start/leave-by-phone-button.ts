/** The arrow of a page that lies over others, or the answer that changes nothing. A message alone has to be read. */
const wayOut = 'ion-header [name=arrow-back], .alert-button-role-cancel:not(:only-child)';
const dialogs = ['ion-modal', 'ion-alert', 'ion-popover', 'ion-action-sheet'].map(
  (dialog) => `${dialog}:not(.overlay-hidden)`,
);
/** The kit closes its dialogs with 100. */
const beforeKit = 101;

type BackButtonEvent = CustomEvent<{ register(priority: number, handler: () => void): void }>;

/**
 * Where a tap beside a dialog is to do nothing, the kit leaves the phone's own button without an effect, too. There it
 * does what the dialog's way out does.
 */
export function leaveByPhoneButton(document: Document): void {
  document.addEventListener('ionBackButton', (event) => {
    const dialog = [...document.querySelectorAll<HTMLIonModalElement>(dialogs.join())].at(-1);
    if (!dialog || dialog.backdropDismiss) return;
    const leave = () => dialog.querySelector<HTMLElement>(wayOut)?.click();
    (event as BackButtonEvent).detail.register(beforeKit, leave);
  });
}
