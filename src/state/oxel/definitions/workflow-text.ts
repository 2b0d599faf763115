/** A text of a workflow document, possibly in several languages and with `{{ }}` templates in it. */
export type WorkflowText = string | readonly LocalizedText[];

export interface LocalizedText {
  readonly lang: string;
  readonly text: string;
}
