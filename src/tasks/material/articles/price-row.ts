import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';

/** A row of a price summary as a workflow writes it: the templates in `price` reckon the amount. */
export interface PriceRow {
  readonly label: string;
  readonly price?: WorkflowText;
  /** Name of a theme colour. */
  readonly color?: string;
}

/** The same row, ready to be shown. */
export interface PricePosition {
  readonly label: string;
  readonly price: string;
  readonly color?: string;
}

/** "-3.5" as well as "-€3.50". */
export function isNegative(price: string): boolean {
  return /^[-−]\P{L}*[1-9]/u.test(price.trim());
}
