/**
 * Adds the licences of what comes beside the compiled code: the build collects only those of what it compiles itself, and
 * a font may be passed on only together with its own.
 */
import { appendFileSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const beside = ['@fontsource/fira-sans', '@stencil/core', '@angular/service-worker'];

const notices = beside.map((name) => {
  const read = (file) => readFileSync(`${root}node_modules/${name}/${file}`, 'utf8');
  const { license } = JSON.parse(read('package.json'));
  return `Package: ${name}\nLicense: "${license}"\n\n${read('LICENSE')}\n${'-'.repeat(80)}\n`;
});
appendFileSync(`${root}dist/3rdpartylicenses.txt`, notices.join(''));
