import { isExpression, sourceOf } from './expression';

/** The texts behind "definitions.name"; what is no expression defines nothing. */
export function definitionSources(
  definitions: Readonly<Record<string, unknown>> | null | undefined,
): ReadonlyMap<string, string> {
  return new Map(
    Object.entries(definitions ?? {}).flatMap(([name, definition]) =>
      isExpression(definition) ? [[name, sourceOf(definition)] as const] : [],
    ),
  );
}
