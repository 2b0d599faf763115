/** As long as phones wait for the second tap of a double tap, and as far as a glove moves between the two. */
const aMoment = 300;
const aFingersWidth = 24;

/**
 * Gloves tap twice. When the first tap closes a question, the second one reaches what lies below it: the answer to one
 * question pressed "End of work". So a second tap on the same place only counts for the dialog that the first one hit.
 */
export function stopSecondTaps(document: Document): void {
  let last: { tap: MouseEvent; dialog: Element | null } | undefined;
  const stop = (tap: MouseEvent): void => {
    // A click without a finger: a key, or a script.
    if (tap.detail === 0) return;
    const dialog = (tap.target as Element).closest('ion-alert, ion-modal, ion-popover');
    if (last && last.dialog !== dialog && isSecondTap(last.tap, tap)) {
      tap.preventDefault();
      tap.stopImmediatePropagation();
    } else last = { tap, dialog };
  };
  document.addEventListener('click', stop, { capture: true });
}

function isSecondTap(first: MouseEvent, second: MouseEvent): boolean {
  const distance = Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY);
  return second.timeStamp - first.timeStamp < aMoment && distance < aFingersWidth;
}
