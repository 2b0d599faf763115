/** A text of a form that is computed when it is needed: what follows the "=" is its source. */
export type Expression = `=${string}`;

export function isExpression(value: unknown): value is Expression {
  return typeof value === 'string' && value.startsWith('=');
}

export function sourceOf(expression: Expression): string {
  return expression.slice(1);
}
