const waiting = new Map<Element, () => void>();
let observer: IntersectionObserver | undefined;

/** A screen's height ahead. Browsers that don't know the margin inside scrolling parts tell when the element is seen. */
const options: IntersectionObserverInit & { readonly scrollMargin: string } = {
  rootMargin: '100%',
  scrollMargin: '100%',
};

/** Tells once when the element comes near what can be seen. One observer serves all; gives what ends the waiting. */
export function observeNearness(element: Element, isNear: () => void): () => void {
  observer ??= new IntersectionObserver((entries) => {
    for (const { target, isIntersecting } of entries) if (isIntersecting) finish(target);
  }, options);
  waiting.set(element, isNear);
  observer.observe(element);
  return () => forget(element);
}

function finish(element: Element): void {
  const isNear = waiting.get(element);
  forget(element);
  isNear?.();
}

function forget(element: Element): void {
  waiting.delete(element);
  observer?.unobserve(element);
}
