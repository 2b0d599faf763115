/**
 * Rows above get their height one after another and push the element away: the list follows until somebody does
 * something. Gives what stops it earlier.
 */
export function keepInSight(element: Element, list: Element): () => void {
  let above = -1;
  const size = new ResizeObserver(() => {
    const height = element.getBoundingClientRect().top - list.getBoundingClientRect().top;
    if (height !== above) element.scrollIntoView({ block: 'nearest', behavior: 'instant' });
    above = height;
  });
  const stop = () => size.disconnect();
  size.observe(list);
  for (const hand of ['pointerdown', 'wheel', 'keydown'])
    document.addEventListener(hand, stop, { once: true, capture: true });
  return stop;
}
