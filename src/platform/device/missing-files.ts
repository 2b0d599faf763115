import { DOCUMENT, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom, fromEvent, merge, Subject, timer } from 'rxjs';

/** Milliseconds. Not every line that comes back is noticed by the phone. */
const pause = 5000;

/** A new page that misses the file as well: it may be gone for good, or a new version still on its way to the phone. */
const pauseAfterNewPage = 60_000;

/** How Chromium and Firefox, then Safari name a file that does not come; the last one when a page comes in its place. */
const wordings = /dynamically imported module|module script|JavaScript MIME type/;

/** Other faults of the application would be the same on a new page. */
export function isMissingFile(error: unknown): error is TypeError {
  return error instanceof TypeError && wordings.test(error.message);
}

/** The code of a screen or an operation has not come yet. */
export class AwaitedFileError extends Error {}

/**
 * What was never opened may have to be fetched, as long as the copy on the device is not whole. Without network, or where a
 * new version has taken the file away, it does not come: the technician is told until it can be asked for again.
 */
@Injectable({ providedIn: 'root' })
export class MissingFiles {
  private readonly document = inject(DOCUMENT);
  private readonly answering = new Subject<void>();
  private readonly missedBefore = new Set<string>();

  readonly areAwaited = signal(false);
  readonly askAgain = merge(fromEvent(window, 'online'), this.answering);

  /** The code of a screen or an operation, by its name in the workflow. */
  async fetch<Code>(name: string, load: () => Promise<Code>): Promise<Code> {
    try {
      return await load();
    } catch (error) {
      if (!isMissingFile(error)) throw error;
      void this.awaitFile(name);
      throw new AwaitedFileError(error.message);
    }
  }

  /** Not before the place answers that the page came from: the browser would have nothing to show. */
  async renewPage(): Promise<void> {
    await this.untilAnswering();
    this.document.location.reload();
  }

  /** Some browsers ask only once for each file: what is missed a second time takes a new page. */
  private async awaitFile(name: string): Promise<void> {
    const takesNewPage = this.missedBefore.has(name);
    this.missedBefore.add(name);
    if (this.areAwaited()) return;
    this.areAwaited.set(true);
    await this.waitAMoment(takesNewPage && isNewPage() ? pauseAfterNewPage : pause);
    if (takesNewPage) return this.renewPage();
    await this.untilAnswering();
    this.areAwaited.set(false);
    this.answering.next();
  }

  private async untilAnswering(): Promise<void> {
    while (!(await this.isAnswering())) {
      this.areAwaited.set(true);
      await this.waitAMoment();
    }
  }

  private async isAnswering(): Promise<boolean> {
    const options: RequestInit = { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(pause) };
    try {
      return (await fetch(this.document.baseURI, options)).ok;
    } catch {
      return false;
    }
  }

  private waitAMoment(time = pause): Promise<unknown> {
    return firstValueFrom(merge(timer(time), fromEvent(window, 'online')));
  }
}

function isNewPage(): boolean {
  const [opening] = performance.getEntriesByType('navigation');
  return (opening as PerformanceNavigationTiming | undefined)?.type === 'reload';
}
