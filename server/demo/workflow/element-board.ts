import { wordInGerman } from '../german-words';
import { address, button, details, fact, headline, input, openingHours, page, pairs, words } from './layout';
import { end, isSet, menuEntry, screen, type Step } from './steps';
import { both, type Wording, type WorkflowText } from './wording';

const element = (type: string, outputId: string, label: WorkflowText, config = {}) => ({
  type,
  outputId,
  config: { label, ...config },
});

const choices = (say: Wording, ...texts: readonly string[]) =>
  texts.map((text) => ({ value: text, label: say(text, wordInGerman(text)) }));

const fields = (say: Wording) =>
  details(
    element('customInput', 'work', both('Work carried out', 'Ausgeführte Arbeit'), {
      required: true,
      multiline: true,
      maxLength: 200,
    }),
    element('customInput', 'pressure', both('Operating pressure (bar)', 'Betriebsdruck (bar)'), {
      inputType: 'number',
      min: 0.5,
      max: 6,
      clearable: true,
    }),
    element('customInput', 'serial', both('Serial no.', 'Seriennr.'), {
      scannable: true,
      initialValue: '{{Task.EquipmentNr}}',
    }),
    element('customInput', 'next', both('Next maintenance', 'Nächste Wartung'), { inputType: 'date' }),
    element('customInput', 'finished', both('Finished at', 'Fertig um'), {
      inputType: 'time',
      minTime: '06:00',
    }),
    element('select', 'system', both('System', 'Anlage'), {
      options: choices(say, 'Circulation pump 1', 'Circulation pump 2', 'Boiler'),
    }),
    element('customCheckbox', 'followUp', both('Second visit', 'Zweiter Termin')),
  );

/** Asks for a reason only once a second visit is wanted. */
const secondVisit = {
  ...details(
    element('customInput', 'reason', both('Reason', 'Grund'), { required: true }),
    input('Task', 'DateTo', both('Not later than', 'Nicht später als')),
  ),
  config: {
    ignoreLayoutGrid: true,
    prefixed: true,
    hideIf: { _type: 'FALSY_CHECK', v: { _type: 'PROPERTY_VALUE', e: 'Values', p: 'followUp' } },
  },
};

const faults = (say: Wording) =>
  element('listInput', 'faults', both('Faults found', 'Gefundene Mängel'), {
    minItems: 1,
    items: [
      element('select', 'component', both('Component', 'Bauteil'), {
        required: true,
        options: choices(say, 'Mechanical seal', 'Pressure gauge', 'Non-return valve'),
      }),
      element('customInput', 'fault', both('Fault', 'Mangel'), { required: true, multiline: true }),
      element('customCheckbox', 'repaired', both('Repaired', 'Behoben')),
    ].map((item) => ({ id: item.outputId, ...item })),
  });

const table = (kind: string, title: string, ...columns: readonly string[]) => ({
  type: `${kind}Table`,
  config: { title, columns: columns.map((column) => ({ [`${kind}TableColumn`]: column })) },
});

const signature = element(
  'signature',
  'customer',
  both('Signature of the customer', 'Unterschrift des Kunden'),
  {
    required: true,
    hideIf: isSet('Values', 'followUp'),
    overlayText: both('{{Task.Id}}, {{Task.Name}}', '{{Task.Id}}, {{Task.Name}}'),
  },
);

/** Every element that a screen can be made of, on one page: to look at after a change, and to copy from. */
export function elementBoard(say: Wording): Readonly<Record<string, Step>> {
  const name = say('Elements', 'Musterseite');
  return {
    Start_Elements: menuEntry(name, 12, 'Task_Elements'),
    Task_Elements: screen(
      {
        name,
        layoutTemplates: page(
          [
            headline(address()),
            { ...details({ type: 'mapElement', config: {} }), type: 'heading' },
            details(
              fact('Task', 'Phone', both('Phone', 'Telefon'), { prefixIcon: 'call', link: true }),
              openingHours(both('Opening hours', 'Öffnungszeiten')),
              { type: 'separator', config: {} },
            ),
            pairs(
              { type: 'customArrival', config: { label: both('Arrival', 'Ankunft') } },
              fact('Task', 'Status', both('Call status', 'Auftragsstatus')),
            ),
            fields(say),
            secondVisit,
            details(
              faults(say),
              table('material', 'customer_report_data_table_booked_materials', 'title', 'quantity', 'unit'),
              table(
                'service',
                'customer_report_data_table_booked_services',
                'description',
                'quantity',
                'date',
              ),
              signature,
            ),
          ],
          [
            button('look', both('Only look', 'Nur ansehen'), { fill: 'outline', finishesTask: false }),
            button('done', both('Done', 'Fertig')),
          ],
        ),
      },
      'Task_Entered',
    ),
    Task_Entered: screen(
      {
        name,
        layoutTemplates: page(
          [
            headline(words(both('Handed on', 'Weitergegeben'))),
            details(
              words(both('Pressure: {{Output.pressure}}', 'Druck: {{Output.pressure}}')),
              words(both('Faults: {{Output.faults | length}}', 'Mängel: {{Output.faults | length}}')),
              words(both('Signature: {{Output.customer}}', 'Unterschrift: {{Output.customer}}')),
            ),
          ],
          [button('close', both('Close', 'Schließen'))],
        ),
      },
      'End_Elements',
    ),
    End_Elements: end(),
  };
}
