import type { ServerResponse } from 'node:http';

/** A text goes out as it stands, bytes as an image, anything else as JSON. */
export interface Reply {
  readonly status: number;
  readonly content: unknown;
  readonly type?: string;
}

export function reply(status: number, content: unknown, type?: string): Reply {
  return { status, content, type };
}

export function refuse(status: number, reason: string): Reply {
  return reply(status, { error: reason });
}

export function contentText({ content }: Reply): string {
  if (typeof content === 'string') return content;
  return Buffer.isBuffer(content) ? `${content.length} bytes` : JSON.stringify(content);
}

/** No "WWW-Authenticate" goes with a 401: the browser would ask for a password in a window of its own. */
export function send(response: ServerResponse, answer: Reply, headers: Record<string, string>): void {
  const { status, content, type = typeOf(content) } = answer;
  response.writeHead(status, { ...headers, 'Content-Type': type, 'Cache-Control': 'no-store' });
  response.end(Buffer.isBuffer(content) ? content : contentText(answer));
}

function typeOf(content: unknown): string {
  if (Buffer.isBuffer(content)) return 'image/png';
  return typeof content === 'string' ? 'text/plain; charset=utf-8' : 'application/json; charset=utf-8';
}
