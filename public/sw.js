/*
 * This file knows how the offline cache works inside: try it again with each new version of @angular/service-worker.
 *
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

/*
 * Once an update did not get through, the cache leaves every page that is opened anew to the network until the browser ends
 * it. As long as the version before is whole, such a page goes on with that: the cache gets to know it as one of its own.
 */
const scope = new URL(self.registration.scope).pathname;
const openedPages = new WeakMap();
self.addEventListener('fetch', ({ request, resultingClientId }) => {
  const isStart = request.mode === 'navigate' && new URL(request.url).pathname === scope;
  if (isStart) openedPages.set(request, resultingClientId);
});
const askNetwork = self.fetch.bind(self);
self.fetch = async (request) => {
  const start = openedPages.has(request) && (await findStartOfWholeVersion());
  if (!start) return askNetwork(request);
  introduce(openedPages.get(request));
  return start;
};

async function findStartOfWholeVersion() {
  const notes = await caches.open(`ngsw:${scope}:db:control`);
  const [latest, versions] = await Promise.all(
    ['/latest', '/manifests'].map(async (name) => (await notes.match(name))?.json()),
  );
  const version = versions?.[latest?.latest];
  if (!version) return undefined;
  const [{ name, urls }] = version.assetGroups;
  const files = await caches.open(`ngsw:${scope}:${latest.latest}:assets:${name}:cache`);
  return (await files.keys()).length < urls.length ? undefined : files.match(version.index);
}

/** As if the page had asked for the latest version that is there. */
function introduce(id) {
  const source = Object.create(Client.prototype, { id: { value: id }, postMessage: { value: () => {} } });
  const message = { data: { action: 'ACTIVATE_UPDATE' }, source, waitUntil: () => {} };
  self.dispatchEvent(Object.assign(new Event('message'), message));
}

/*
 * The cache notes which page has which version before it answers. On a full device that fails, and the application would
 * not open at all, not even with network. What the cache holds is there all the same.
 */
const { respondWith } = FetchEvent.prototype;
FetchEvent.prototype.respondWith = function (answer) {
  const { request } = this;
  const findFile = async () => (await caches.match(request)) ?? self.fetch(request);
  respondWith.call(this, answer.catch(findFile));
};

importScripts('./ngsw-worker.js');
