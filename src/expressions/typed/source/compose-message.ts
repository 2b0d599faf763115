/** Sentences of one group stand on one line; what is missing leaves no gap. */
export function composeMessage(...groups: readonly (readonly (string | null | undefined)[])[]): string {
  return groups
    .map((sentences) => sentences.filter(Boolean).join(' '))
    .filter(Boolean)
    .join('\n');
}

/** "a", "a or b", "a, b or c" */
export function joinWithOr(texts: readonly string[]): string {
  if (texts.length < 2) return texts.join('');
  return `${texts.slice(0, -1).join(', ')} or ${texts.at(-1)}`;
}
