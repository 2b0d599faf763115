/** As long as phones wait for the second tap of a double tap, and as far as a glove moves between the two. */
const aMoment = 300;
const aFingersWidth = 24;

/**
 * Gloves tap twice. When the first tap closes a question, the second one reaches what lies below it: the answer to one
 * question pressed "End of work". So a second tap on the same place only counts for the layer that the first one hit:
 * the page, a menu that opens over it, or one of the dialogs, which lie beside the page.
 */
export function stopSecondTaps(document: Document): void {
  let last: { tap: MouseEvent; layer: Element | null } | undefined;
  const stop = (tap: MouseEvent): void => {
    // A click without a finger: a key, or a script.
    if (tap.detail === 0) return;
    const layer = (tap.target as Element).closest('.oxel-floating-menu.open, ion-app > *');
    if (last && last.layer !== layer && isSecondTap(last.tap, tap)) {
      tap.preventDefault();
      tap.stopImmediatePropagation();
    } else last = { tap, layer };
  };
  document.addEventListener('click', stop, { capture: true });
}

function isSecondTap(first: MouseEvent, second: MouseEvent): boolean {
  const distance = Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY);
  return second.timeStamp - first.timeStamp < aMoment && distance < aFingersWidth;
}
