/** A button at the foot of a screen. Fields of the screen's own come back with the tap. */
export interface FooterButton {
  readonly id: string;
  /** A translation key. */
  readonly label: string;
  readonly color?: string;
  readonly fill?: string;
  /** A record that leaves it out gives a wide button; one that holds it unset, a button as wide as its label. */
  readonly expand?: string;
  readonly iconName?: string;
}

export interface FooterConfig {
  readonly edge?: 'border' | 'fade';
  readonly fixed?: boolean;
}

export interface ButtonGroupConfig {
  /** A flex alignment, such as "space-between". */
  readonly align?: string;
  readonly wrap?: string;
}
