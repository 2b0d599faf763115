/*
 * A real server on this machine echoes the method, one header and the body of a request, so that
 * the cases can compare what xhrRequest sent with what it gives back. The server listens before
 * the first case, as its address is known only then, and is closed after the last.
 */
import { createServer, type Server } from 'node:http';
import { type AddressInfo } from 'node:net';
import { xhrRequest } from './xhr-request';

describe('xhrRequest', () => {
  let server: Server;
  let url: string;

  beforeAll(async () => {
    server = createServer((request, response) => {
      const allow = { 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': 'x-lang' };
      // A header such as x-lang makes a cross-origin call ask for permission with OPTIONS first.
      // Without this answer the POST would not be sent.
      if (request.method === 'OPTIONS') return response.writeHead(204, allow).end();
      const { method, headers } = request;
      let body = '';
      request.on('data', (part) => (body += part));
      request.on('end', () => {
        // The status is an error on purpose: xhrRequest resolves with the body whatever the status
        // is.
        response.writeHead(500, allow).end(JSON.stringify({ method, lang: headers['x-lang'], body }));
      });
      return undefined;
    });
    // Port 0 lets the system choose a free one, which is read from the server afterwards.
    await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
    url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  });
  afterAll(() => void server.close());

  it('gives the body of any answer', async () => {
    // The number 10 comes back as text, because header values are turned into strings before they
    // are sent.
    expect(await xhrRequest(url, { 'x-lang': 10 }, 'position')).toEqual({
      method: 'POST',
      lang: '10',
      body: 'position',
    });
  });

  // The first two are refused before any request is made; the third gets as far as the network and
  // fails there.
  it.each([
    ['without an address', '', {}],
    ['without headers', 'http://127.0.0.1/', null],
    ['without an answer', 'http://127.0.0.1:1/', {}],
  ])('fails %s', async (_case, address, headers) => {
    await expect(xhrRequest(address, headers)).rejects.toBeUndefined();
  });
});
