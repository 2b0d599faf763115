/** A button that a screen puts into the page's header. */
export type HeaderActionButton = HeaderPlainButton | HeaderToggleButton | HeaderMenuButton;

interface NamedHeaderButton {
  readonly id: string;
  /** A translation key: what a screen reader says in place of the symbol. */
  readonly label: string;
}

export interface HeaderPlainButton extends NamedHeaderButton {
  readonly type: 'action';
  readonly iconName: string;
}

export interface HeaderToggleButton extends NamedHeaderButton {
  readonly type: 'toggle';
  readonly trueIconName: string;
  readonly falseIconName: string;
  /** Where it starts. */
  readonly state: boolean;
}

export interface HeaderMenuButton extends NamedHeaderButton {
  readonly type: 'menu';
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
