/** Serves a finished build as any static web server would. */
import { existsSync, readFileSync, statSync } from 'node:fs';
import { createServer } from 'node:http';
import { extname, join, normalize } from 'node:path';
import { brotliCompressSync, constants, gzipSync } from 'node:zlib';

const types = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
  '.png': 'image/png',
};
const compressed = new Set(['.html', '.js', '.css', '.json', '.webmanifest', '.svg', '.wasm']);

/** Port 0 takes any free one; the promise gives the server, listening. */
export function serveFolder(folder, port = 0) {
  const server = createServer((request, response) => {
    const path = normalize(decodeURIComponent(new URL(request.url, 'http://localhost').pathname));
    const file = join(folder, path.endsWith('/') ? `${path}index.html` : path);
    if (!file.startsWith(folder) || !existsSync(file) || !statSync(file).isFile()) {
      response.writeHead(404).end();
      return;
    }
    const type = extname(file);
    const { encoding, content } = compressed.has(type)
      ? compress(file, request.headers['accept-encoding'])
      : { content: readFileSync(file) };
    response.writeHead(200, {
      'Content-Type': types[type] ?? 'application/octet-stream',
      'Content-Length': content.length,
      'Cache-Control': 'no-cache',
      ...(encoding && { 'Content-Encoding': encoding }),
    });
    response.end(content);
  });
  return new Promise((resolve) => server.listen(port, '127.0.0.1', () => resolve(server)));
}

/** Nearly as small as it gets, in a fortieth of the time: the first page does not wait for the files behind it. */
const shrinkQuickly = (content) =>
  brotliCompressSync(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 7 } });
const smaller = new Map();

function compress(file, accepted = '') {
  const [encoding, shrink] = /\bbr\b/.test(accepted) ? ['br', shrinkQuickly] : ['gzip', gzipSync];
  const key = `${encoding} ${statSync(file).mtimeMs} ${file}`;
  if (!smaller.has(key)) smaller.set(key, shrink(readFileSync(file)));
  return { encoding, content: smaller.get(key) };
}
