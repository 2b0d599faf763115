/** Makes the sources that nobody edits: the theme's properties, its small fonts and the grammars. */
import { existsSync } from 'node:fs';

await import('./theme.mjs');
await import('./fonts.mjs');
if (existsSync(new URL('./grammar.mjs', import.meta.url))) await import('./grammar.mjs');
