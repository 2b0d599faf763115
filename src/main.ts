import { bootstrapApplication } from '@angular/platform-browser';
import { defineCustomElements } from '@oxel/components/loader';
import { giveWay } from './core/utility/functions/give-way';
import { restoreLostState } from './engine/state/state-backup';
import { applicationConfig } from './shell/application.config';
import { RootComponent } from './shell/root/root.component';
import { keepOnDevice } from './shell/start/keep-on-device';
import { becomeOnlyWindow } from './shell/start/only-window';
import { startKit } from './shell/start/provide-kit';
import { showStartNotice } from './shell/start/start-notice';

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
    // There may be a better version.
    return keepOnDevice();
  })
  .catch(reportFailedStart);

/** Nothing of the application stands yet, its log included: the console is all there is. */
function reportFailedStart(error: unknown): void {
  // eslint-disable-next-line no-console
  console.error(error);
}
