/** As long as phones wait for the second tap of a double tap; nobody has read a new screen by then. */
const aMoment = 300;

/**
 * Taps that follow each other within a moment are one row: all are meant for what was shown when it began. A busy page
 * gets to them late, so the times are those of the finger.
 */
const row = { began: -Infinity, last: -Infinity };

/** Since when each element shows what it shows. */
const shownSince = new WeakMap<HTMLElement, number>();

/**
 * Lets taps on what has just changed go nowhere. They can't have been meant for it: gloves tap twice, and an event of
 * the workflow may bring another screen under a finger on its way. Who goes on tapping has not looked yet.
 */
export function ignoreTaps(element: HTMLElement): void {
  if (!shownSince.has(element)) watch(element);
  shownSince.set(element, Infinity);
  element.style.pointerEvents = 'none';
  requestAnimationFrame(() => {
    shownSince.set(element, now());
    listenAgain(element);
  });
}

function listenAgain(element: HTMLElement): void {
  const left = Math.max(shownSince.get(element)!, row.last) + aMoment - now();
  if (left > 0) setTimeout(() => listenAgain(element), Math.min(left, aMoment));
  else element.style.pointerEvents = '';
}

function watch(element: HTMLElement): void {
  document.addEventListener('pointerdown', noteTap, { capture: true });
  element.addEventListener('click', (tap) => stopHurried(tap, shownSince.get(element)!), { capture: true });
}

function noteTap({ timeStamp }: Event): void {
  if (timeStamp - row.last > aMoment) row.began = timeStamp;
  row.last = timeStamp;
}

/** A tap that waited while the page was busy arrives when the element listens again. A click without a finger counts. */
function stopHurried(tap: MouseEvent, since: number): void {
  if (tap.detail === 0 || row.began >= since + aMoment) return;
  tap.preventDefault();
  tap.stopImmediatePropagation();
}

/** By the clock that events are stamped with. */
function now(): number {
  return new Event('now').timeStamp;
}
