import { debounceTime, fromEvent, startWith, type Subscription, take } from 'rxjs';

/** As long as phones wait for the second tap of a double tap; nobody has read a new screen by then. */
const aMoment = 300;

const ends = new WeakMap<HTMLElement, Subscription>();

/**
 * Lets taps on what has just changed go nowhere. They can't have been meant for it: gloves tap twice, and an event of
 * the workflow may bring another screen under a finger on its way. Who goes on tapping has not looked yet: the moment
 * begins anew with each tap.
 */
export function ignoreTaps(element: HTMLElement): void {
  ends.get(element)?.unsubscribe();
  element.style.pointerEvents = 'none';
  const taps = fromEvent(document, 'pointerdown', { capture: true });
  ends.set(
    element,
    taps
      .pipe(startWith(null), debounceTime(aMoment), take(1))
      .subscribe(() => (element.style.pointerEvents = '')),
  );
}
