/** Makes the worker for push messages: a file of its own, under the name that the push service gives it. */
import { build } from 'esbuild';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));

await build({
  entryPoints: [`${root}src/platform/plugins/push-notification/push.worker.ts`],
  outfile: `${root}public/firebase-messaging-sw.js`,
  bundle: true,
  minify: true,
  format: 'esm',
  target: 'es2022',
  legalComments: 'none',
  logLevel: 'warning',
});
