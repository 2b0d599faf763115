/** A value at run time. Dates and times are texts. A host may bind a name without any value. */
export type ExpressionValue =
  | string
  | number
  | boolean
  | null
  | undefined
  | readonly ExpressionValue[]
  | { readonly [name: string]: ExpressionValue };

/** Stands for an argument that is evaluated on demand while the overload is chosen: it fits everywhere. */
export const anyPlaceholderValue = Symbol('anyPlaceholderValue');
