/** What the amount control tells: the number of the position, and the amount that is wanted of it. */
export interface AmountChange {
  readonly dataId: string;
  readonly actualAmount: number;
}
