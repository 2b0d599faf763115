/*
 * The offline cache answers a POST that finds no network with status 504, which looks like an answer of the
 * server. Calls to the server must fail as calls without a connection, so only GET reaches the cache.
 */
self.addEventListener('fetch', (event) => {
  if (event.request.method !== 'GET') event.stopImmediatePropagation();
});

importScripts('./ngsw-worker.js');
