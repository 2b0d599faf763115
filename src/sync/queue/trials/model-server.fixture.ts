import { noop } from '../../../core/utility/functions/functions';
import { failedCall, type QVResponse, readAnswer } from '../../transport/qv-response';
import { mobileData } from '../request-queue-item';
import type { SyncEntityRequest, SyncRequestBody } from '../sync-request.service';

export interface Received {
  readonly ws: string;
  /** The header "x-request-id", 0 without one. */
  readonly id: number;
  readonly body: string;
}

/** What becomes of a request: a result code of the server, an HTTP status, or a fate on the way. */
export type Fate =
  | number
  | 'fault'
  | { readonly status: number }
  | { readonly after: number }
  /** The answer comes bit by bit. */
  | { readonly over: number }
  | 'offline'
  | 'lost'
  | 'answerLost'
  | 'neverEnds';

type ServerRecord = Record<string, unknown>;

const modifiedFields: Readonly<Record<string, string>> = { Task: 'ChangeDate', SCService2Call: 'Modified' };

/** A server that keeps what it is sent, and does to each request what the trial asks for. */
export class ModelServer {
  readonly received: Received[] = [];
  readonly entities: Record<string, Record<string, ServerRecord>> = { Task: {}, SCService2Call: {} };
  /** The ids of calls that the office has given to colleagues. */
  readonly givenAway = new Set<string>();
  /** The ids of other records that the office has deleted, by their types. */
  readonly deleted: Record<string, readonly string[]> = {};
  decideFate: (request: Received) => Fate = () => 0;
  /** What an accepted request changes; a number refuses it. */
  accept: (request: Received) => ServerRecord | number | void = () => {};
  /** What becomes of a record's changed fields that a synchronisation brings; null leaves them out. */
  takeOver: (name: string, id: string, fields: ServerRecord) => ServerRecord | null = (_name, _id, fields) =>
    fields;

  get arrived(): string[] {
    return this.received.map(({ ws, id }) => (id ? `${ws} ${id}` : ws));
  }

  /** Gives the fates to the next requests of one web service. */
  next(ws: string, ...fates: Fate[]): void {
    const otherwise = this.decideFate;
    this.decideFate = (request) => (request.ws === ws ? fates.shift() : undefined) ?? otherwise(request);
  }

  put(name: string, id: number | string, fields: ServerRecord): void {
    const idField = name === 'Task' ? 'Nr' : 'NR';
    const modified = { [modifiedFields[name]]: new Date().toISOString() };
    this.entities[name][id] = { ...this.entities[name][id], [idField]: Number(id), ...fields, ...modified };
  }

  async answer(ws: string, body: string, id: number, onProgress = noop): Promise<QVResponse> {
    const request = { ws, id, body };
    const fate = this.decideFate(request);
    if (fate === 'offline') return failedCall('Http failure response: 0 Unknown Error', 0);
    if (fate === 'lost') return this.timeOut();
    this.received.push(request);
    if (typeof fate === 'object' && 'status' in fate) return failedCall(`HTTP ${fate.status}`, fate.status);
    if (fate === 'fault') return readAnswer(ws, 200, { Fault: { faultstring: 'out of order' } });
    const answer = this.answerOf(request, typeof fate === 'number' ? fate : 0);
    if (fate === 'answerLost') return this.timeOut();
    if (fate === 'neverEnds') return new Promise(() => {});
    if (typeof fate === 'object' && 'over' in fate) await this.trickle(fate.over, onProgress);
    else await after(typeof fate === 'object' ? fate.after : 200);
    return readAnswer(ws, 200, answer);
  }

  private async trickle(time: number, onProgress: () => void): Promise<void> {
    const pieces = 20;
    for (let piece = 0; piece < pieces; piece++) {
      await after(time / pieces);
      onProgress();
    }
  }

  private answerOf(request: Received, result: number): object {
    const { ws, body } = request;
    if (ws === mobileData) return this.synchronise(JSON.parse(body));
    const outcome = result || this.accept(request) || 0;
    const isRefused = typeof outcome === 'number';
    return { [`${ws}Response`]: { ...(!isRefused && outcome), [`${ws}Result`]: isRefused ? outcome : 0 } };
  }

  private synchronise({ Entities }: SyncRequestBody): object {
    const answers = Object.entries(Entities).map(([name, wanted]) => {
      for (const [id, sent] of Object.entries(wanted.Changes ?? {})) {
        const fields = this.takeOver(name, id, sent);
        if (fields) this.put(name, id, fields);
      }
      const gone = name === 'Task' ? [...this.givenAway] : (this.deleted[name] ?? []);
      const deletedKeys = gone.filter((id) => isHeld(Number(id), wanted.Local));
      return [name, { items: this.newsFor(name, wanted), deletedKeys }];
    });
    return { Entities: Object.fromEntries(answers) };
  }

  private newsFor(name: string, { Local, Modified, Filter }: SyncEntityRequest): ServerRecord[] {
    const since = new Date(Modified);
    const asked = Filter && 'TaskIds' in Filter ? Filter.TaskIds.split(',') : [];
    return Object.entries(this.entities[name] ?? {})
      .filter(([id]) => name !== 'Task' || !this.givenAway.has(id))
      .filter(([id, record]) => {
        const modified = new Date(record[modifiedFields[name]] as string);
        return !isHeld(Number(id), Local) || modified >= since || asked.includes(id);
      })
      .map(([, record]) => structuredClone(record));
  }

  private async timeOut(): Promise<QVResponse> {
    await after(40000);
    return failedCall('Timeout has occurred', 0);
  }
}

/** Reads "5-7,9". */
function isHeld(id: number, ranges: string): boolean {
  return ranges.split(',').some((range) => {
    const [first, last = first] = range.split('-').map(Number);
    return range !== '' && id >= first && id <= last;
  });
}

function after(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds));
}
