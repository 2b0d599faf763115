export const DisplaySymbol = {
  EN_DASH: '–',
  /** Stands where there is nothing to show. */
  EMPTY_DASH: '–',
  /** Beside the label of an input that must be filled. */
  MANDATORY_INDICATOR: '*',
} as const;
