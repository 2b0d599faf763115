import { translationNr } from '../../records/visible-records';
import { recordList } from './record-list';

/** The texts of the server's own records, by the key that stands in their `LocalizationID`. */
export const texts: Readonly<Record<string, { readonly de: string; readonly en: string }>> = {
  'call.service': { de: 'Wartung und Störung', en: 'Maintenance and repair' },
  'call.inspection': { de: 'Inspektion', en: 'Inspection' },
  'call.delivery': { de: 'Lieferung', en: 'Delivery' },
  'interruption.store': { de: 'Lager', en: 'Store' },
  'interruption.doctor': { de: 'Arzttermin', en: "Doctor's appointment" },
  'absence.training': { de: 'Schulung', en: 'Training' },
  'service.filter': { de: 'Filter wechseln', en: 'Change filter' },
  'service.sample': { de: 'Wasserprobe nehmen', en: 'Take water sample' },
  'material.pumps': { de: 'Pumpen', en: 'Pumps' },
  'material.pipes': { de: 'Rohr und Isolierung', en: 'Pipe and insulation' },
  'material.small': { de: 'Verbrauchsmaterial', en: 'Consumables' },
  'object.plant': { de: 'Anlage', en: 'Plant' },
  'object.pump': { de: 'Pumpe', en: 'Pump' },
  'return.damaged': { de: 'Unterwegs beschädigt', en: 'Damaged on the way' },
};

const languageNumbers = { de: 0, en: 10 } as const;

export const translationKeys = recordList(
  'TranslationKey',
  Object.keys(texts).map((Id, at) => ({ NR: at + 1, Id })),
);

export const translations = recordList(
  'Translation',
  translationKeys.flatMap(({ NR, Id }) =>
    (['de', 'en'] as const).map((language) => ({
      NR: translationNr(NR, languageNumbers[language]),
      TextNr: NR,
      Text: texts[Id ?? ''][language],
    })),
  ),
);
