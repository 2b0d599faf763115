import { quoteText } from '../inspection/quote-text';
import { joinWithOr } from './compose-message';

const mostSuggestions = 3;

/** "Did you mean 'length'?", when a known name is a few letters off at most. */
export function suggestSimilarNames(name: string, knownNames: Iterable<string>): string | undefined {
  const limit = Math.ceil(name.length / 4);
  const similar = Array.from(knownNames, (known) => ({ known, distance: editDistance(name, known) }))
    .filter(({ distance }) => distance <= limit)
    .sort((a, b) => a.distance - b.distance)
    .slice(0, mostSuggestions);
  if (!similar.length) return undefined;
  return `Did you mean ${joinWithOr(similar.map(({ known }) => quoteText(known)))}?`;
}

/** How many characters must be added, left out or replaced to turn one text into the other. */
function editDistance(a: string, b: string): number {
  let row = Array.from({ length: b.length + 1 }, (_, at) => at);
  for (let i = 1; i <= a.length; i++) {
    const next = [i];
    for (let j = 1; j <= b.length; j++) {
      const replaced = row[j - 1] + (a[i - 1] === b[j - 1] ? 0 : 1);
      next.push(Math.min(replaced, row[j] + 1, next[j - 1] + 1));
    }
    row = next;
  }
  return row[b.length];
}
