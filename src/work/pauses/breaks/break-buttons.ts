import type { FloatingMenuButton } from '../../../platform/floating/floating-menu.controller';
import { BreakType, breakTypeTable } from '../break-type';

/** What a workflow may allow in the menu of breaks. */
export type BreakConfig = Partial<Readonly<Record<(typeof breakFlags)[number], unknown>>>;

export type BreakButton = FloatingMenuButton & { readonly id: BreakType };

/** By the number of the kind that each of them allows. */
const breakFlags = ['allowIntraDayAbsence', 'allowBreak', 'allowGeneralAbsence', 'allowTrafficJam'] as const;

/** @param isJamPlanned the field of the traffic jam holds the end of the break's time window */
export function getBreakTypesByConfig(
  config: BreakConfig | null | undefined,
  isJamPlanned: boolean,
): BreakType[] {
  const allowed = breakFlags.flatMap((flag, type): BreakType[] => (config?.[flag] ? [type] : []));
  return allowed.filter((type) => type !== BreakType.Jam || !isJamPlanned);
}

export function toBreakButton(type: BreakType, translate: (key: string) => string): BreakButton {
  const { icon, label } = breakTypeTable[type];
  return { id: type, icon, label: translate(label) };
}
