/** Makes the sources that nobody edits: the theme's properties, its small fonts and the grammars. */
await import('./theme.mjs');
await import('./fonts.mjs');
await import('./grammar.mjs');
