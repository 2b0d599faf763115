/** How a field is filled in. */
export type FieldKind = ChoiceField | PickedField | TextField;

export interface ChoiceField {
  readonly kind: 'choice';
  readonly choices: readonly FieldChoice[];
}

export interface FieldChoice {
  readonly value: unknown;
  readonly label: string;
  /** The label is a translation key. */
  readonly isKey?: boolean;
}

/** A day or a time from our own calendar or clock. */
export interface PickedField {
  readonly kind: 'picked';
  readonly part: 'date' | 'time';
}

export interface TextField {
  readonly kind: 'text';
  readonly inputType: 'text' | 'tel' | 'email' | 'url' | 'date' | 'time' | 'datetime-local';
  /** Of a number, typed and shown as the language writes it: how many decimals it can have. */
  readonly mostDecimals?: number;
  /** Takes as many lines as it needs. */
  readonly isLong?: boolean;
  /** No further character can be typed. */
  readonly maxLength?: number;
  /** Stands at the end of a field that opens a calendar or a clock. */
  readonly icon?: string;
  /** The last date: without one a date's field takes years of six digits. */
  readonly max?: string;
}
