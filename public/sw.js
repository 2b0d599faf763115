/*
 * The offline cache answers a POST that finds no network with status 504, which looks like an answer of the
 * server. Calls to the server must fail as calls without a connection, so only GET reaches the cache.
 */
self.addEventListener('fetch', (event) => {
  if (event.request.method !== 'GET') event.stopImmediatePropagation();
});

/*
 * The cache would take over the open page before it can answer, and whatever the next tap needs would wait: on a
 * machine's own address until every file is there. So the page goes on by itself until the cache is ready.
 */
const takeOver = self.clients.claim.bind(self.clients);
self.clients.claim = () => Promise.resolve();
self.addEventListener('message', (event) => {
  if (event.data?.action !== 'INITIALIZE') return;
  event.waitUntil = (ready) => ExtendableEvent.prototype.waitUntil.call(event, ready.then(takeOver));
});

importScripts('./ngsw-worker.js');
