import { bootstrapApplication } from '@angular/platform-browser';
import { defineCustomElements } from '@oxel/components/loader';
import { RootComponent } from './shell/root/root.component';
import { applicationConfig } from './shell/application.config';

defineCustomElements(window);

bootstrapApplication(RootComponent, applicationConfig).catch((error: unknown) => reportFailedStart(error));

/** Nothing of the application stands yet, its log included: the console is all there is. */
function reportFailedStart(error: unknown): void {
  // eslint-disable-next-line no-console
  console.error(error);
}
