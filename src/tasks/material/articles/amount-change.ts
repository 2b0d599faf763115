/** What an amount control tells: the number of the position, and the amount that is wanted of it. */
export interface AmountChange {
  readonly dataId: string;
  readonly actualAmount: number;
}

export function readAmountChange(event: Event): AmountChange {
  return (event as CustomEvent<AmountChange>).detail;
}
