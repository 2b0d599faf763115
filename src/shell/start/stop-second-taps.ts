/** As long as phones wait for the second tap of a double tap, and as far as a glove moves between the two. */
const aMoment = 300;
const aFingersWidth = 24;

/** Where every tap is meant, however quickly they follow each other: amounts, the arrows of calendars and of steps. */
const repeated = '[data-each-tap]';

interface Tap {
  readonly x: number;
  readonly y: number;
  readonly time: number;
  /** When the page showed what the tap has done. */
  answered: number;
  /** The control that was hit, where every tap is meant. */
  readonly control?: Element;
}

/**
 * Gloves tap twice, and so does who sees no answer yet. The second tap hits whatever the first one has brought under the
 * finger: the answer to one question pressed "End of work". So a tap goes nowhere that comes a moment after the last one
 * on the same spot, or before the page has answered that one. A row of such taps is a single one.
 */
export function stopSecondTaps(document: Document): void {
  let last: Tap | undefined;
  let isSecond = false;

  // By the finger: a single tap clicks twice where it hits the words beside a box.
  const judge = (finger: PointerEvent): void => {
    isSecond = last !== undefined && isSecondTap(last, finger);
  };
  const take = (click: MouseEvent): void => {
    // A click without a finger: a key, or a script.
    if (click.detail === 0) return;
    if (isSecond) stop(click);
    const { clientX: x, clientY: y, timeStamp: time } = click;
    const control = isSecond ? last?.control : findRepeated(click);
    const tap: Tap = { x, y, time, answered: Infinity, control };
    requestAnimationFrame(() => (tap.answered = new Event('now').timeStamp));
    last = tap;
  };
  document.addEventListener('pointerdown', judge, { capture: true });
  document.addEventListener('click', take, { capture: true });
  document.addEventListener('keydown', stopHeldKey, { capture: true });
}

function isSecondTap({ x, y, time, answered, control }: Tap, finger: PointerEvent): boolean {
  const distance = Math.hypot(finger.clientX - x, finger.clientY - y);
  const isHurried = finger.timeStamp < Math.max(time + aMoment, answered);
  return isHurried && distance < aFingersWidth && !(control && control === findRepeated(finger));
}

/** A key that is held down presses its button again and again, and then whatever has the focus next. */
function stopHeldKey(press: KeyboardEvent): void {
  const isMeant = press.composedPath()[0] instanceof HTMLTextAreaElement || findRepeated(press);
  if (press.key === 'Enter' && press.repeat && !isMeant) stop(press);
}

/** Also inside of web components. */
function findRepeated(event: Event): Element | undefined {
  return event
    .composedPath()
    .find((part): part is Element => part instanceof Element && part.matches(repeated));
}

function stop(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
