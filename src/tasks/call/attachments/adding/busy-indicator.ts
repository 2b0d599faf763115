import { computed, Injectable, signal, type WritableSignal } from '@angular/core';

/** Turns while something is under way, but not while the technician is asked. */
@Injectable()
export class BusyIndicator {
  private readonly running = signal(0);
  private readonly questions = signal(0);

  readonly isBusy = computed(() => this.running() > 0 && this.questions() === 0);

  during<Result>(operation: () => Promise<Result>): Promise<Result> {
    return countDuring(this.running, operation);
  }

  hiddenDuring<Result>(question: () => Promise<Result>): Promise<Result> {
    return countDuring(this.questions, question);
  }
}

async function countDuring<Result>(
  count: WritableSignal<number>,
  operation: () => Promise<Result>,
): Promise<Result> {
  count.update((number) => number + 1);
  try {
    return await operation();
  } finally {
    count.update((number) => number - 1);
  }
}
