export function noop(): void {}

export function delay(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds));
}

/**
 * Puts a callback off to the next frame, and all its calls until then into one: a size observer whose
 * callback changes the layout at once would report an endless loop.
 */
export function wrapCallback(callback: () => void): () => void {
  let isWaiting = false;
  return () => {
    if (isWaiting) return;
    isWaiting = true;
    requestAnimationFrame(() => {
      isWaiting = false;
      callback();
    });
  };
}
