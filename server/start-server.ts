/*
 * Answers HTTP requests on the loopback address from one `DemoWorld` that lives as long as the
 * server. `handle` takes a request through a fixed order: origin, preflight, body, article
 * picture, the redirect from "/", the demo pages, and finally `answerDevice` for whatever is left.
 * Whatever throws on that way ends in `fail`.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { answerDemo } from './control/demo-route';
import { DemoWorld } from './control/demo-world';
import { crossOriginHeaders, isWelcome } from './http/cross-origin';
import { readBody } from './http/read-body';
import { refuse, reply, send } from './http/reply';
import { articlePicture } from './services/article-picture';
import { answerDevice } from './services/device-route';

export interface StandInServer {
  /** "http://127.0.0.1:8420", as it is typed into the login's settings. */
  readonly url: string;
  /** What "/__demo" shows and changes, for trials that run in the same process. */
  readonly world: DemoWorld;
  close(): Promise<void>;
}

/** Starts the server on this machine alone; without a port it takes any that is free. */
export async function startServer({ port = 0 }: { readonly port?: number } = {}): Promise<StandInServer> {
  const world = new DemoWorld();
  const server = createServer((request, response) => {
    // `createServer` ignores the promise, so without this catch an error would become an unhandled
    // rejection, which by default ends the Node process.
    handle(request, response, world).catch((error: unknown) => fail(response, error));
  });
  // `listen` reports a port already in use by an event and does not throw, so the promise turns
  // that into a rejection.
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, '127.0.0.1', resolve);
  });
  world.preview.open(server);
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    world,
    close: () =>
      new Promise((resolve, reject) => {
        server.close((error) => (error ? reject(error) : resolve()));
        // Connections still in use would hold back the callback of `close`, so they are cut once
        // no new ones are accepted.
        server.closeAllConnections();
        world.preview.close();
      }),
  };
}

async function handle(request: IncomingMessage, response: ServerResponse, world: DemoWorld): Promise<void> {
  const { origin } = request.headers;
  const { method = 'GET', url = '/' } = request;
  if (!isWelcome(origin)) return send(response, refuse(403, `Pages of ${origin} may not ask here.`), {});
  const headers = crossOriginHeaders(origin);
  if (method === 'OPTIONS') return void response.writeHead(204, headers).end();

  // "//upload/a.txt?x=1" becomes "/upload/a.txt".
  const path = url.replace(/\?.*/s, '').replace(/^\/+/, '/');
  const body = await readBody(request);
  const picture = method === 'GET' && articlePicture(path);
  if (picture) return send(response, reply(200, picture), headers);
  if (path === '/') return void response.writeHead(302, { Location: '/__demo' }).end();
  if (/^\/__demo(\/|$)/.test(path))
    return send(response, answerDemo({ method, path, body, accept: request.headers.accept }, world), headers);
  await answerDevice({ method, path, body, headers: request.headers }, world, response, headers);
}

function fail(response: ServerResponse, error: unknown): void {
  console.error(error);
  // Once headers are out the status can't change; breaking the connection keeps a half-sent answer
  // from looking complete.
  if (response.headersSent) response.destroy();
  else send(response, reply(500, { error: String(error) }), {});
}
