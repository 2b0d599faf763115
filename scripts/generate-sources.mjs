/** Makes the sources that nobody edits: the theme's properties and the grammars. */
import { existsSync } from 'node:fs';

await import('./theme.mjs');
if (existsSync(new URL('./grammar.mjs', import.meta.url))) await import('./grammar.mjs');
