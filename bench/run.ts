/** Runs every comparison below this folder, or those whose path holds the word given. */
import { readdirSync } from 'node:fs';
import { pathToFileURL } from 'node:url';

const [wanted = ''] = process.argv.slice(2);
const folder = pathToFileURL(`${import.meta.dirname}/`);

for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' }).sort()) {
  if (name.endsWith('.bench.ts') && name.includes(wanted)) await import(new URL(name, folder).href);
}
