import type { QVResponse } from '../transport/qv-response';

type Tell = (response: QVResponse | null) => void;

/** Tells whoever asked for a synchronisation what came of the first one that began after the question. */
export class AwaitedSyncs {
  private readonly waiting: Tell[] = [];
  private readonly underWay: Tell[] = [];

  next(): Promise<QVResponse | null> {
    return new Promise((resolve) => this.waiting.push(resolve));
  }

  begin(): void {
    this.underWay.push(...this.waiting.splice(0));
  }

  end(response: QVResponse | null): void {
    for (const tell of this.underWay.splice(0)) tell(response);
  }
}
