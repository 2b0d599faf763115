/** No name of a value, function, property or constant. The last three are kept free for later. */
export const reservedWords = [
  'true',
  'false',
  'null',
  'and',
  'or',
  'not',
  'if',
  'then',
  'else',
  'with',
  'in',
  'definitions',
  'switch',
  'case',
  'function',
] as const;

/** Whether the text has the form of a name; a reserved word has it too. */
export function isIdentifier(text: string): boolean {
  return /^[A-Za-z_$][\w$]*$/.test(text);
}
