export function noop(): void {}

export function delay(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds));
}

/**
 * Goes on in a task of its own, so that the screen may answer in between. A timer would do the same, but later, and
 * only once a second in a page that nobody sees.
 */
export function giveWay(): Promise<void> {
  return new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(null);
  });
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
