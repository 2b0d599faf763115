import { findFocused } from '../../platform/focus/find-focused';

/**
 * The keyboard, or another way to hold the phone, may take the room in which the field stood. What stands around the
 * field is measured in the frame of the change and drawn anew in the next one: it lies in its place in the third.
 */
export async function showWhatIsTyped(): Promise<void> {
  for (let frame = 1; frame <= 3; frame++) await new Promise(requestAnimationFrame);
  const focused = findFocused();
  if (focused.matches('input, textarea')) focused.scrollIntoView({ block: 'center' });
}
