import { noop } from '../../../core/utility/functions/functions';

/** Turns the clock by hand: nothing waits in real time, and every timer finds all promises before it settled. */
export function useVirtualTime(start = '2026-03-05T07:00:00Z'): void {
  vi.stubGlobal('MessageChannel', PromisedMessages);
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'],
    now: new Date(start),
  });
}

export function useRealTime(): void {
  vi.useRealTimers();
  vi.unstubAllGlobals();
}

export async function pass(milliseconds: number): Promise<void> {
  let isOver = false;
  setTimeout(() => (isOver = true), milliseconds);
  await settled();
  while (!isOver) {
    vi.advanceTimersToNextTimer();
    await settled();
  }
}

/** The device sleeps: its clock goes on, its timers do not. */
export function sleep(milliseconds: number): void {
  vi.setSystemTime(Date.now() + milliseconds);
}

export const seconds = (count: number) => count * 1000;
export const minutes = (count: number) => seconds(60 * count);

function settled(): Promise<void> {
  return new Promise((resolve) => setImmediate(resolve));
}

/** What gives way to the screen goes on by a message; a message of its own kind would come late for the clock. */
class PromisedMessages {
  readonly port1: { onmessage?: () => void; close(): void } = { close: noop };
  readonly port2 = { postMessage: () => queueMicrotask(() => this.port1.onmessage?.()) };
}
