/** Takes apart "entity.field" or "entity.field.DESC", by which lists are sorted and grouped. */
export function splitFieldSpec(spec: string): string[] {
  const parts = spec.split('.');
  return parts.length === 2 ? [...parts, ''] : parts;
}
