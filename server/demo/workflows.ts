import { demoRecords } from './demo-records';
import { german } from './german-words';
import example from './workflow/example.json' with { type: 'json' };
import { workingDay } from './workflow/working-day';
import type { Wording } from './workflow/wording';

/** The workflows that can be served: "day" is the one for everyday, "example" a small one for trials. */
export const workflowNames = ['day', 'example'] as const;
export type WorkflowName = (typeof workflowNames)[number];

const inGerman: Wording = (_en, de) => de;
const inEnglish: Wording = (en) => en;

export function workflowDocument(name: WorkflowName, language: number) {
  const document =
    name === 'example'
      ? example
      : workingDay(language === german ? inGerman : inEnglish, Object.keys(demoRecords(new Date())));
  return { number: workflowNames.indexOf(name) + 1, document };
}
