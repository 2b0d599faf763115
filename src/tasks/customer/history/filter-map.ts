export interface HistoryFilter {
  /** What the chip says. */
  readonly label: string;
  readonly value: number;
}

/** What the calls are chosen by. */
export type FilterMap = ReadonlyMap<'callTypeId', HistoryFilter>;
