import { findFocused } from '../../platform/focus/find-focused';

/**
 * The keyboard, or another way to hold the phone, may take the room in which the field stood. What stands around the
 * field settles in the frame after the change.
 */
export function showWhatIsTyped(): void {
  requestAnimationFrame(() =>
    requestAnimationFrame(() => {
      const focused = findFocused();
      if (focused.matches('input, textarea')) focused.scrollIntoView({ block: 'center' });
    }),
  );
}
