const escapes: ReadonlyMap<string, string> = new Map([
  ['\t', '\\t'],
  ['\n', '\\n'],
  ['\r', '\\r'],
]);

/** The text between single quotes, whatever it holds. */
export function quoteText(text: string, budget = Infinity): string {
  return `'${escapeControls(text.slice(0, budget).replace(/['\\]/g, '\\$&'))}'`;
}

/** The text between backquotes, its line feeds left as they are. */
export function quoteLines(text: string, budget: number): string {
  const lines = text.slice(0, budget).replace(/[`\\]/g, '\\$&').split('\n');
  return `\`${lines.map(escapeControls).join('\n')}\``;
}

/** The name of a member: bare where it could stand so in code. */
export function quoteKey(key: string): string {
  return /^[a-z$_][\w$]*$/i.test(key) ? key : quoteText(key);
}

function escapeControls(text: string): string {
  return text.replace(/[\0-\x1f]/g, (character) => escapes.get(character) ?? escapeByCode(character));
}

function escapeByCode(character: string): string {
  return `\\x${character.charCodeAt(0).toString(16).toUpperCase().padStart(2, '0')}`;
}
