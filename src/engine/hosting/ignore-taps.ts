/** As long as phones wait for the second tap of a double tap; nobody has read a new screen by then. */
const aMoment = 300;

const ends = new WeakMap<HTMLElement, ReturnType<typeof setTimeout>>();

/**
 * Lets taps on what has just changed go nowhere. They can't have been meant for it: gloves tap twice, and an event of
 * the workflow may bring another screen under a finger on its way.
 */
export function ignoreTaps(element: HTMLElement): void {
  clearTimeout(ends.get(element));
  element.style.pointerEvents = 'none';
  ends.set(
    element,
    setTimeout(() => (element.style.pointerEvents = ''), aMoment),
  );
}
