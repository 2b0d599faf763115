import { Capacitor } from '@capacitor/core';
import { buildEnvironment } from '../../core/environment/build-environment';

/**
 * Fetches the whole application, so that the next start needs no network. An installed application has its files on the
 * phone already: a second copy would show the old version after an update.
 */
export async function keepOnDevice(): Promise<void> {
  if (buildEnvironment.production && !Capacitor.isNativePlatform())
    await navigator.serviceWorker?.register('sw.js');
}
