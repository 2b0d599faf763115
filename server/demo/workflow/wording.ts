/** A text of the workflow in the languages that it speaks. */
export type WorkflowText = readonly { readonly lang: string; readonly text: string }[];

export function both(en: string, de: string): WorkflowText {
  return [
    { lang: 'en', text: en },
    { lang: 'de', text: de },
  ];
}

/** Chooses one wording where the document has room for one only: names and entries of the side menu. */
export type Wording = (en: string, de: string) => string;
