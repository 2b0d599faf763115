/** The kinds of pause in a working day. A tour keeps those from 1 on in fields with their number. */
export enum BreakType {
  Interruption = 0,
  Break = 1,
  Absence = 2,
  Jam = 3,
}

export const breakTypeTable: Readonly<
  Record<BreakType, { readonly icon: string; /** A translation key. */ readonly label: string }>
> = {
  [BreakType.Interruption]: { icon: 'stopwatch-outline', label: 'global_label_absenceduringtheday' },
  [BreakType.Break]: { icon: 'cafe', label: 'global_label_pause1' },
  [BreakType.Absence]: { icon: 'pause', label: 'global_label_pause2' },
  [BreakType.Jam]: { icon: 'car', label: 'global_label_pause3' },
};
