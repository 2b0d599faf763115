import { bootstrapApplication } from '@angular/platform-browser';
import { defineCustomElements } from '@oxel/components/loader';
import { buildEnvironment } from './core/environment/build-environment';
import { delay } from './core/utility/functions/functions';
import { restoreLostState } from './engine/state/state-backup';
import { applicationConfig } from './shell/application.config';
import { RootComponent } from './shell/root/root.component';
import { becomeOnlyWindow } from './shell/start/only-window';
import { showStartNotice } from './shell/start/start-notice';

// In small pieces, so that a slow phone can answer between them.
becomeOnlyWindow()
  .catch(reportFailedStart)
  .then(() => defineCustomElements(window))
  .then(restoreLostState)
  .catch(reportFailedStart)
  .then(() => delay(0))
  .then(() => bootstrapApplication(RootComponent, applicationConfig))
  .then((application) => application.whenStable())
  .catch((error: unknown) => {
    reportFailedStart(error);
    showStartNotice('cannotStart');
  })
  .then(keepOnDevice)
  .catch(reportFailedStart);

/** Fetches the whole application, so that the next start needs no network. What the first page needs comes first. */
async function keepOnDevice(): Promise<void> {
  if (buildEnvironment.production) await navigator.serviceWorker?.register('sw.js');
}

/** Nothing of the application stands yet, its log included: the console is all there is. */
function reportFailedStart(error: unknown): void {
  // eslint-disable-next-line no-console
  console.error(error);
}
