/**
 * The keyboard, or another way to hold the phone, may take the room in which the field stood. What stands around the
 * field settles in the frame after the change.
 */
export function showWhatIsTyped(): void {
  requestAnimationFrame(() =>
    requestAnimationFrame(() => {
      const focused = findFocused();
      if (focused?.matches('input, textarea')) focused.scrollIntoView({ block: 'center' });
    }),
  );
}

/** Amounts and searches have their field in a shadow root, which the page doesn't look into. */
function findFocused(): Element | null {
  const { activeElement } = document;
  return activeElement?.shadowRoot?.activeElement ?? activeElement;
}
