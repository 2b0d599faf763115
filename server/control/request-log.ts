export interface ReceivedRequest {
  /** Counted from 1 in the order of arrival. */
  readonly nr: number;
  readonly time: string;
  /** The web service, or the path of an upload. */
  readonly service: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: string;
  /** The `nr` of the earlier request that this one repeats word for word. */
  readonly repeats?: number;
  /** What is wrong with the body, and where. */
  readonly problem?: string;
  /** Missing while there is none: the answer is late, or the line was cut. */
  readonly answer?: { readonly status: number; readonly body: string };
}

const kept = 1000;
const comparedPerDevice = 20;
/** Messages that only ask for something are alike by nature. */
const onlyAsks = /^(Ping|MobileLogin|MobileData|MobileGet\w+|GetAttachment|LeafletMapProvider)$/;

/** The requests that came, the newest thousand. */
export class RequestLog {
  private readonly entries: ReceivedRequest[] = [];
  private count = 0;

  get all(): readonly ReceivedRequest[] {
    return this.entries;
  }

  add(request: Pick<ReceivedRequest, 'service' | 'headers' | 'body'>): ReceivedRequest {
    const repeated = this.findRepeated(request);
    const entry = {
      nr: ++this.count,
      time: new Date().toISOString(),
      ...request,
      ...(repeated && { repeats: repeated.nr }),
    };
    this.entries.push(entry);
    if (this.entries.length > kept) this.entries.shift();
    return entry;
  }

  complete(nr: number, outcome: Pick<ReceivedRequest, 'problem' | 'answer'>): void {
    const at = this.entries.findIndex((entry) => entry.nr === nr);
    if (at >= 0) this.entries[at] = { ...this.entries[at], ...outcome };
  }

  /** After a time-out a device sends the same body again. */
  private findRepeated(
    request: Pick<ReceivedRequest, 'service' | 'headers' | 'body'>,
  ): ReceivedRequest | undefined {
    if (onlyAsks.test(request.service)) return undefined;
    const device = request.headers['x-udid'] ?? '';
    return this.entries
      .filter(({ headers }) => (headers['x-udid'] ?? '') === device)
      .slice(-comparedPerDevice)
      .findLast(({ service, body }) => service === request.service && body === request.body);
  }
}
