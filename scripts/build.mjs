/** Leaves the finished web application in dist/, ready for any static web server. */
import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';

await import('./generate.mjs');
execFileSync('npx', ['ng', 'build'], {
  cwd: fileURLToPath(new URL('..', import.meta.url)),
  stdio: 'inherit',
});
