/** For what is a button to keyboards and screen readers alone. A link within it answers the key by itself. */
export function pressByKey(press: KeyboardEvent): void {
  const { key, target, currentTarget } = press;
  if (!['Enter', ' '].includes(key) || target !== currentTarget) return;
  press.preventDefault();
  // A key that is held down is pressed once.
  if (!press.repeat) (target as HTMLElement).click();
}
