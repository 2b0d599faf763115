/** Leaves the finished web application in dist/, ready for any static web server. */
import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';

await import('./generate.mjs');
execFileSync('npx', ['ng', 'build'], {
  cwd: fileURLToPath(new URL('..', import.meta.url)),
  stdio: 'inherit',
  // Joins the hundred small files of the first page to one, which loads faster and compresses better.
  env: { ...process.env, NG_BUILD_OPTIMIZE_CHUNKS: 'true' },
});
await import('./join-workplace.mjs');
await import('./notices.mjs');
