import { bootstrapApplication } from '@angular/platform-browser';
import { defineCustomElements } from '@oxel/components/loader';
import { buildEnvironment } from './core/environment/build-environment';
import { restoreLostState } from './engine/state/state-backup';
import { applicationConfig } from './shell/application.config';
import { RootComponent } from './shell/root/root.component';
import { becomeOnlyWindow } from './shell/start/only-window';
import { showStartNotice } from './shell/start/start-notice';

defineCustomElements(window);

becomeOnlyWindow()
  .catch(reportFailedStart)
  .then(restoreLostState)
  .catch(reportFailedStart)
  .then(() => bootstrapApplication(RootComponent, applicationConfig))
  .catch((error: unknown) => {
    reportFailedStart(error);
    showStartNotice('cannotStart');
  });

// Keeps the whole application on the device, so that the next start needs no network.
if (buildEnvironment.production) navigator.serviceWorker?.register('sw.js').catch(reportFailedStart);

/** Nothing of the application stands yet, its log included: the console is all there is. */
function reportFailedStart(error: unknown): void {
  // eslint-disable-next-line no-console
  console.error(error);
}
