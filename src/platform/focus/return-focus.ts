import { findFocused, isFocusLost } from './find-focused';
import { focusScreenIfLost } from './focus-screen';

/**
 * Who closes a dialog is back where he was. The kit leads back only to what lies outside of web components. Where that has
 * gone meanwhile, the screen takes him.
 */
export function returnFocus(dialog: { onDidDismiss(): Promise<unknown> }): void {
  const place = findFocused();
  void dialog.onDidDismiss().then(() => {
    if (isFocusLost()) place.focus({ preventScroll: true });
    focusScreenIfLost();
  });
}
