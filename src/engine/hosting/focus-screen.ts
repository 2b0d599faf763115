/**
 * The button that led to a new screen has gone with its own, and the place of a keyboard and a screen reader with it:
 * the new one takes them over. Who is somewhere else, such as on the arrows of the steps or in a dialog, stays there.
 */
export function focusScreen(screen: HTMLElement): void {
  const place = document.activeElement;
  if (!place || place.contains(screen) || place.closest('[inert], .ion-page-hidden, ion-menu')) {
    screen.focus({ preventScroll: true });
  }
}
