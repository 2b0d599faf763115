/** Compiles every grammar below src/expressions/ to a module beside it, where that is missing or out of date. */
import { execFileSync } from 'node:child_process';
import { readdirSync, statSync } from 'node:fs';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';

const compiler = createRequire(import.meta.url).resolve('nearley/bin/nearleyc.js');
const folder = fileURLToPath(new URL('../src/expressions/', import.meta.url));

for (const name of readdirSync(folder, { recursive: true })) {
  if (name.endsWith('.ne')) compileIfNewer(`${folder}${name}`);
}

function compileIfNewer(grammar) {
  const compiled = grammar.replace(/\.ne$/, '.generated.ts');
  if (changed(grammar) <= changed(compiled)) return;
  execFileSync(process.execPath, [compiler, grammar, '--out', compiled], { stdio: 'inherit' });
}

function changed(file) {
  return statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;
}
