const places = ['north', 'north-west', 'north-east', 'east', 'west'] as const;

export type FloatingMenuPlace = (typeof places)[number];

export interface FloatingMenuButton {
  id: number | string;
  icon: string;
  /** Shown as it is. */
  label: string;
  /** Without one the place follows from the order. */
  position?: FloatingMenuPlace;
}

/** The menu has room for five; those beyond stay hidden. */
export const placeOf = ({ position }: FloatingMenuButton, index: number): FloatingMenuPlace | undefined =>
  position ?? places[index];
