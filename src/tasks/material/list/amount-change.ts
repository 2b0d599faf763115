/** What the amount control tells: the amount that was asked for. */
export type AmountChange = CustomEvent<{ readonly actualAmount: number }>;
