/** What has the focus, also inside of web components: to the page it is the outermost of them. */
export function findFocused(): HTMLElement {
  let focused = document.activeElement;
  while (focused?.shadowRoot?.activeElement) focused = focused.shadowRoot.activeElement;
  return (focused ?? document.body) as HTMLElement;
}

/** What has it no more may still be called so until the page is drawn anew. */
export function isFocusLost(): boolean {
  const focused = findFocused();
  return focused === document.body || !focused.getClientRects().length;
}
