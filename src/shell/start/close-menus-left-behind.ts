/**
 * A menu keeps the place at which it was opened. When the phone is turned, that may lie beyond the screen, and the menu
 * would hold up the page unseen.
 */
export function closeMenusLeftBehind(window: Window): void {
  let width = window.innerWidth;
  window.addEventListener('resize', () => {
    // The keyboard takes of the height alone.
    if (window.innerWidth === width) return;
    width = window.innerWidth;
    for (const popover of window.document.querySelectorAll('ion-popover'))
      if (popover.backdropDismiss && isBeyondScreen(popover)) void popover.dismiss();
  });
}

function isBeyondScreen({ shadowRoot }: HTMLIonPopoverElement): boolean {
  const { right, bottom } = shadowRoot!.querySelector('.popover-content')!.getBoundingClientRect();
  return right > innerWidth || bottom > innerHeight;
}
