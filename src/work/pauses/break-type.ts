/*
 * Gives each kind of pause its icon, label and colour, and looks up label and colour for an entry
 * of the day's list. An entry that is no break gets the label of `Break` but the colour of a call.
 */
import type { LocalizationService } from '../../platform/localisation/localization.service';
import { type CallListItem, isBreakItem } from '../day/call-list-item';
import { CallListItemColor } from '../day/status-colors';

/** The kinds of pause in a working day. A tour keeps those from 1 on in fields with their number. */
export enum BreakType {
  /**
   * Being 0, this kind is falsy. `getActiveBreak` can test a kind for truth because it searches
   * the other three alone.
   */
  Interruption = 0,
  Break = 1,
  Absence = 2,
  Jam = 3,
}

interface BreakAppearance {
  readonly icon: string;
  /** A translation key. */
  readonly label: string;
  readonly color: string;
}

/**
 * The `Record` over the enum turns a kind without an entry into a type error.
 */
export const breakTypeTable: Readonly<Record<BreakType, BreakAppearance>> = {
  [BreakType.Interruption]: {
    icon: 'stopwatch-outline',
    label: 'global_label_absenceduringtheday',
    color: CallListItemColor.Interruption,
  },
  [BreakType.Break]: { icon: 'cafe', label: 'global_label_pause1', color: CallListItemColor.Pause },
  [BreakType.Absence]: { icon: 'pause', label: 'global_label_pause2', color: CallListItemColor.Absence },
  [BreakType.Jam]: { icon: 'car', label: 'global_label_pause3', color: CallListItemColor.TrafficJam },
};

export function getBreakTypeLabel(
  localization: Pick<LocalizationService, 'translate'>,
  item: CallListItem,
): string {
  const type: BreakType = isBreakItem(item) ? item.breakType : BreakType.Break;
  return localization.translate(breakTypeTable[type].label);
}

export function getBreakTypeColor(item: CallListItem): string {
  return isBreakItem(item) ? breakTypeTable[item.breakType as BreakType].color : CallListItemColor.Call;
}
