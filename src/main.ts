import type { ApplicationRef } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { Capacitor } from '@capacitor/core';
import { defineCustomElements } from '@oxel/components/loader';
import { buildEnvironment } from './core/environment/build-environment';
import { giveWay } from './core/utility/functions/give-way';
import { restoreLostState } from './engine/state/state-backup';
import { applicationConfig } from './shell/application.config';
import { RootComponent } from './shell/root/root.component';
import { becomeOnlyWindow } from './shell/start/only-window';
import { startKit } from './shell/start/provide-kit';
import { showStartNotice } from './shell/start/start-notice';
import { Workplace } from './shell/workplace/workplace';

// In small pieces, so that a slow phone can answer between them.
becomeOnlyWindow()
  .catch(reportFailedStart)
  .then(() => defineCustomElements(window))
  .then(startKit)
  .then(restoreLostState)
  .catch(reportFailedStart)
  .then(giveWay)
  .then(() => bootstrapApplication(RootComponent, applicationConfig))
  .catch((error: unknown) => {
    reportFailedStart(error);
    showStartNotice('cannotStart');
  })
  .then(keepOnDevice)
  .catch(reportFailedStart);

/**
 * Fetches the whole application, so that the next start needs no network. What the technician needs next comes first:
 * a browser loads only a few files at a time, and his fields would stay empty meanwhile. A version that can't start
 * looks for a better one at once. An installed application has its files on the phone already: a second copy would hold
 * up the first login, and show the old version after an update.
 */
async function keepOnDevice(application: ApplicationRef | void): Promise<void> {
  await application?.injector.get(Workplace).opened;
  if (buildEnvironment.production && !Capacitor.isNativePlatform())
    await navigator.serviceWorker?.register('sw.js');
}

/** Nothing of the application stands yet, its log included: the console is all there is. */
function reportFailedStart(error: unknown): void {
  // eslint-disable-next-line no-console
  console.error(error);
}
