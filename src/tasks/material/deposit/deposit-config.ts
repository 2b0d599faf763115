import type { DepositType } from '../articles/article.service';
import type { PriceRow } from '../articles/price-row';

/** What a workflow may say of the deposit articles that the technician takes back. */
export interface DepositConfig {
  /** In the order of the screen. */
  readonly depositTypes?: readonly DepositType[];
  readonly totalPriceRows?: readonly PriceRow[];
  /** Where the pictures of the articles lie on the server; both are needed. */
  readonly imageDir?: string;
  readonly imageFileExt?: string;
  readonly countSteps?: readonly { readonly amount: number }[];
  readonly maxAmount?: number;
}
