/**
 * Runs the unit tests: all of them, or those of the folders named ("npm run unit src/core src/storage").
 * A run for folders checks only the types they reach, so unfinished work next door does not stop it.
 */
import { spawnSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const folders = process.argv.slice(2).filter((word) => !word.startsWith('--'));
const options = process.argv.slice(2).filter((word) => word.startsWith('--'));

// Unit tests of a folder hardly ever reach the web components; their build is left out there.
await import(folders.length ? './generate-sources.mjs' : './generate.mjs');

const narrowed = folders.length ? narrowTo(folders) : [];
const run = spawnSync('npx', ['ng', 'test', '--no-watch', ...narrowed, ...options], {
  cwd: root,
  stdio: 'inherit',
});
process.exit(run.status ?? 1);

function narrowTo(names) {
  const config = `.angular/tsconfig.${names.join('-').replace(/\W+/g, '-')}.json`;
  const include = [...names.flatMap((name) => [`../${name}/**/*.spec.ts`]), '../src/test-setup.ts'];
  mkdirSync(`${root}.angular`, { recursive: true });
  writeFileSync(`${root}${config}`, JSON.stringify({ extends: '../tsconfig.spec.json', include }));
  return ['--ts-config', config, ...names.flatMap((name) => ['--include', `${name}/**/*.spec.ts`])];
}
