import { showStartNotice } from './start-notice';

/** A page that is loaded anew waits this short while for its own predecessor. */
const patienceWithPredecessor = 700;

/**
 * Done when no other window of the browser has the application open. Two would work on one database and one place in
 * the workflow, and report the same work twice.
 */
export async function becomeOnlyWindow(): Promise<void> {
  // Absent on pages that came over an insecure line.
  if (!navigator.locks) return;
  let removeNotice: (() => void) | undefined;
  const timer = setTimeout(() => (removeNotice = showStartNotice('openElsewhere')), patienceWithPredecessor);
  try {
    await new Promise<void>((resolve, reject) => {
      const untilClosed = () => new Promise<void>(() => resolve());
      navigator.locks.request('oxel-window', untilClosed).catch(reject);
    });
  } finally {
    clearTimeout(timer);
    removeNotice?.();
  }
}
