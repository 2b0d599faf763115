import type { Server } from 'node:http';
import { type WebSocket, WebSocketServer } from 'ws';
import { isWelcome } from '../http/cross-origin';
import { isRecord } from '../messages/json-values';

/** The workflow editor's end of the live preview: it hears what phones show, and sends them what was changed. */
export class PreviewRoom {
  /** The messages of all phones in the order of their arrival. */
  readonly received: Readonly<Record<string, unknown>>[] = [];
  private readonly phones = new Set<WebSocket>();

  open(server: Server): void {
    const door = new WebSocketServer({
      server,
      verifyClient: ({ origin }: { readonly origin?: string }) => isWelcome(origin),
    });
    door.on('connection', (phone) => this.welcome(phone));
  }

  send(message: object): void {
    for (const phone of this.phones) phone.send(JSON.stringify(message));
  }

  close(): void {
    for (const phone of this.phones) phone.terminate();
  }

  private welcome(phone: WebSocket): void {
    this.phones.add(phone);
    phone.on('close', () => this.phones.delete(phone));
    phone.on('message', (data) => {
      const message: unknown = JSON.parse(String(data));
      if (!isRecord(message)) return;
      this.received.push(message);
      if ('roomId' in message) phone.send(JSON.stringify({ CLIENTTYPE: 'OXEL' }));
    });
  }
}
