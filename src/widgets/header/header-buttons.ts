/** A button that a screen puts into the page's header. */
export type HeaderActionButton = HeaderPlainButton | HeaderToggleButton | HeaderMenuButton;

export interface HeaderPlainButton {
  readonly type: 'action';
  readonly id: string;
  readonly iconName: string;
}

export interface HeaderToggleButton {
  readonly type: 'toggle';
  readonly id: string;
  readonly trueIconName: string;
  readonly falseIconName: string;
  /** Where it starts. */
  readonly state: boolean;
}

export interface HeaderMenuButton {
  readonly type: 'menu';
  readonly id: string;
  readonly iconName: string;
  readonly list: readonly HeaderMenuItem[];
}

export interface HeaderMenuItem {
  /** A translation key. */
  readonly label: string;
  /** The id of the event when the entry is chosen. */
  readonly value: string;
  readonly icon: string;
}

export interface HeaderActionButtonEvent {
  readonly id: string;
  readonly currentActivityGuid: string;
  /** Of a toggle button: what it is now. */
  readonly state?: boolean;
}
