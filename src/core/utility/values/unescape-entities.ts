const characters: Readonly<Record<string, string>> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  '&quot;': '"',
  '&#39;': "'",
};

/** Texts of report templates come escaped for a page: gives them back as they were written. */
export function unescapeEntities<Value>(value: Value): Value | string {
  if (typeof value !== 'string') return value;
  return value.replace(/&(?:amp|lt|gt|quot|#39);/g, (entity) => characters[entity]);
}
