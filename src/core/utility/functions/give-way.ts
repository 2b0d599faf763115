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
