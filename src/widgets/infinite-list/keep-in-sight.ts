/**
 * Rows get their height one after another, and push the element away or let it grow out of sight: the list follows until
 * somebody does something. Gives what stops it earlier.
 */
export function keepInSight(element: Element, list: Element): () => void {
  let end = -1;
  const size = new ResizeObserver(() => {
    const { bottom } = element.getBoundingClientRect();
    const height = bottom - list.getBoundingClientRect().top;
    if (height !== end) element.scrollIntoView({ block: 'nearest', behavior: 'instant' });
    end = height;
  });
  const hands = new AbortController();
  const stop = () => {
    size.disconnect();
    hands.abort();
  };
  size.observe(list);
  for (const hand of ['pointerdown', 'wheel', 'keydown'])
    document.addEventListener(hand, stop, { capture: true, signal: hands.signal });
  return stop;
}
