export interface DateTimePickerOptions {
  readonly min: Date;
  readonly max: Date;
  readonly defaultValue: Date;
  readonly disableCancel?: boolean;
  /** Says that the end of a past tour is asked for. */
  readonly showTitle?: boolean;
}

export type DateTimePresentation = 'date-time' | 'date';
