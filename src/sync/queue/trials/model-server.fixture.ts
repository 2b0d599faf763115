import { type QVResponse, failedCall, readAnswer } from '../../transport/qv-response';
import { mobileData } from '../request-queue-item';

export interface Received {
  readonly ws: string;
  /** The header "x-request-id", 0 without one. */
  readonly id: number;
  readonly body: string;
}

/** What becomes of a request: a result code of the server, an HTTP status, or a fate on the way. */
export type Fate = number | { readonly status: number } | 'lost' | 'answerLost' | 'neverEnds';

type EntityTable = Record<string, Record<string, unknown>>;

/** A server that keeps what it is sent, and does to each request what the trial asks for. */
export class ModelServer {
  readonly received: Received[] = [];
  readonly entities: Record<string, EntityTable> = {};
  decideFate: (request: Received) => Fate = () => 0;

  get arrived(): string[] {
    return this.received.map(({ ws, id }) => (id ? `${ws} ${id}` : ws));
  }

  /** Gives the fates to the next requests of one web service. */
  next(ws: string, ...fates: Fate[]): void {
    const before = this.decideFate;
    this.decideFate = (request) => {
      if (request.ws !== ws) return before(request);
      return fates.shift() ?? before(request);
    };
  }

  async answer(ws: string, body: string, id: number): Promise<QVResponse> {
    const request = { ws, id, body };
    const fate = this.decideFate(request);
    if (fate === 'lost') return failAfter(40000);
    this.received.push(request);
    if (typeof fate === 'object') return failedCall(`HTTP ${fate.status}`, fate.status);
    const answer = ws === mobileData ? this.synchronise(body) : wrap(ws, fate);
    if (fate === 'answerLost') return failAfter(40000);
    if (fate === 'neverEnds') return new Promise(() => {});
    await after(200);
    return readAnswer(ws, 200, answer);
  }

  private synchronise(body: string): object {
    const { Entities } = JSON.parse(body) as { Entities: Record<string, { Changes?: EntityTable }> };
    const answers = Object.entries(Entities).map(([name, { Changes = {} }]) => {
      const table = (this.entities[name] ??= {});
      const items = Object.entries(Changes).map(([id, fields]) => {
        table[id] = { ...table[id], ...fields, Nr: Number(id) };
        return table[id];
      });
      return [name, { items, deletedKeys: [] }];
    });
    return { Entities: Object.fromEntries(answers) };
  }
}

function wrap(ws: string, fate: Fate): object {
  return { [`${ws}Response`]: { [`${ws}Result`]: typeof fate === 'number' ? fate : 0 } };
}

async function failAfter(milliseconds: number): Promise<QVResponse> {
  await after(milliseconds);
  return failedCall('Timeout has occurred', 0);
}

function after(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds));
}
