/** Finds the Chromium that trials and measurements run in, and installs one where the machine allows it. */
import { spawnSync } from 'node:child_process';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

export function findChromium() {
  const chromium = search() ?? install();
  if (chromium) return chromium;
  process.stderr.write('This needs Chromium: install it, so that "chromium" is on the PATH.\n');
  process.exit(1);
}

function search() {
  for (const name of names) {
    const found = spawnSync('which', [name], { encoding: 'utf8' });
    if (found.status === 0) return found.stdout.trim();
  }
  return undefined;
}

function install() {
  if (process.getuid?.() !== 0) return undefined;
  for (const words of [['update'], ['install', '-y', 'chromium']]) {
    spawnSync('apt-get', [...words, '-qq'], { stdio: 'inherit' });
  }
  return search();
}
