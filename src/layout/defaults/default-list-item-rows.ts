/** A line of text of an entry in a list. */
export interface ListItemRow {
  /** With templates that the entry's record fills. */
  readonly customText: string;
  /** The text type, such as "subheading". */
  readonly textFormat: string;
}

/** An entry of the call pool, where the workflow says nothing of it. */
export const defaultListItemRows: readonly ListItemRow[] = [
  { customText: '{{Task.Id}}', textFormat: 'label' },
  { customText: '{{Task.Name}}', textFormat: 'subheading' },
  { customText: '{{Task.Street}} {{Task.PostalCode}} {{Task.City}}', textFormat: 'body' },
];
