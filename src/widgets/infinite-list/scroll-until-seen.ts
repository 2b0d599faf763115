import { wrapCallback } from '../../core/utility/functions/functions';

const seen = 0.75;

/**
 * Scrolls to the element, and again whenever it changes its size, until most of it is to be seen: pictures that load
 * late don't push it out of view. Gives what stops it earlier.
 */
export function scrollUntilSeen(element: Element, block: ScrollLogicalPosition): () => void {
  const behavior = matchMedia('(prefers-reduced-motion: reduce)').matches ? 'auto' : 'smooth';
  const scroll = wrapCallback(() => {
    if (element.clientHeight > 0) element.scrollIntoView({ block, behavior });
  });
  const size = new ResizeObserver(scroll);
  const visibility = new IntersectionObserver(
    (entries) => entries.some(({ intersectionRatio }) => intersectionRatio >= seen) && stop(),
    { threshold: [0, seen] },
  );
  const stop = () => {
    size.disconnect();
    visibility.disconnect();
  };
  size.observe(element);
  visibility.observe(element);
  return stop;
}
