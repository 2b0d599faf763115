/** Finds the Chromium that the browser trials run in, and installs one where the machine allows it. */
import { spawnSync } from 'node:child_process';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

export function findChromium() {
  for (const name of names) {
    const found = spawnSync('which', [name], { encoding: 'utf8' });
    if (found.status === 0) return found.stdout.trim();
  }
  return undefined;
}

/** Nothing when there is none and the machine lets nobody install one. */
export function ensureChromium() {
  return findChromium() ?? installChromium();
}

function installChromium() {
  if (process.getuid?.() !== 0) return undefined;
  for (const words of [['update'], ['install', '-y', 'chromium']]) {
    spawnSync('apt-get', [...words, '-qq'], { stdio: 'inherit' });
  }
  return findChromium();
}
