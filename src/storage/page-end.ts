/** How iPhones say that only a new page can open the databases again. */
const wording = /Database server lost/;

/**
 * iPhones may end all databases of an application in the background. What this page took from then on would be lost with
 * it, so it takes nothing more, and a new one goes on where it was. After other failures it stays: on a full device a new
 * page would find no records at all, while those in memory still let the technician work, and reach the server.
 *
 * @param error why a database could not be opened again
 */
export function endPageWithoutDatabases(error: unknown): void {
  if (!wording.test(String(error))) return;
  document.body.inert = true;
  // In the background the phone might end the new page half-way.
  if (document.hidden) document.addEventListener('visibilitychange', loadAnew, { once: true });
  else loadAnew();
}

function loadAnew(): void {
  location.reload();
}

export function hasPageEnded(): boolean {
  return document.body.inert;
}
