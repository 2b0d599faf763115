import { Capacitor } from '@capacitor/core';
import { buildEnvironment } from '../../core/environment/build-environment';

let isRegistered = false;

/**
 * Fetches the whole application, so that the next start needs no network. An installed application has its files on the
 * phone already: a second copy would show the old version after an update. Each screen asks until it has begun, which takes
 * a network.
 */
export async function keepOnDevice(): Promise<void> {
  if (isRegistered || !buildEnvironment.production || Capacitor.isNativePlatform()) return;
  await navigator.serviceWorker?.register('sw.js');
  isRegistered = true;
}
