import { EnumTaskStatus } from '../../../src/core/entities/enums/calls/enum-task-status';
import { equipment } from './customers';
import {
  address,
  button,
  details,
  fact,
  headline,
  input,
  openingHours,
  page,
  pairs,
  teaser,
  words,
} from './layout';
import { materialSteps } from './material';
import { reportSteps, sendReports } from './reports';
import {
  cancelOf,
  choice,
  compare,
  end,
  flowElements,
  menuEntry,
  screen,
  service,
  start,
  subProcess,
} from './steps';
import { both, type Wording } from './wording';
import { nextAppointment, servicesAndFiles } from './work-on-site';
import { remainingTime } from './working-time';

const phone = fact('Task', 'Phone', both('Phone', 'Telefon'), { prefixIcon: 'call', link: true });
const info = fact('Task', 'Info', both('Info', 'Info'), { prefixIcon: 'information-circle-outline' });
const arrival = fact('Task', 'TourArrival', both('Scheduled arrival', 'Geplante Ankunft'));
const arrivedAt = fact('Task', 'TourArrival', both('Arrival', 'Ankunft'));
const status = fact('Task', 'Status', both('Call status', 'Auftragsstatus'));
const duration = fact('Task', 'PlanDuration', both('Planned minutes', 'Geplante Dauer (Min.)'));
const nextCall = button('next', both('Next call', 'Zur Tour'));

const setState = (State: EnumTaskStatus, next: string) => service('set-call-state', { State }, next);

/**
 * One call from the first look to the last. The technician who finds nobody leaves by a shorter line with an
 * end of its own, so that the steps shown at the start are those of the whole work.
 */
export function callProcess(say: Wording) {
  return {
    id: '_SubProcess_Call',
    $type: 'bpmn:SubProcess',
    name: say('Call', 'Auftrag'),
    impl: 'call-process',
    configs: { customTitle: '{{Task.Id}}' },
    flowElements: flowElements({
      Start_Call: start('Task_Overview'),
      Task_Overview: screen(
        {
          name: say('Overview', 'Übersicht'),
          layoutTemplates: page(
            [
              headline(address()),
              details(phone, info, openingHours(both('Opening hours', 'Öffnungszeiten'))),
              pairs(arrival, duration),
            ],
            [button('drive', both('Set off', 'Losfahren'))],
          ),
        },
        'Task_Approach',
      ),
      Task_Approach: setState(EnumTaskStatus.task_status_04_approach, 'Task_Drive'),
      Task_Drive: screen(
        {
          name: say('On the way', 'Anfahrt'),
          layoutTemplates: page(
            [teaser(both('On the way to', 'Unterwegs zu')), headline(address()), details(phone, info)],
            [button('arrived', both('Arrived', 'Angekommen'))],
          ),
        },
        'Task_Arrival',
      ),
      Task_Arrival: setState(EnumTaskStatus.task_status_05_arrival, 'Task_Work'),
      Task_Work: screen(
        {
          name: say('On site', 'Vor Ort'),
          layoutTemplates: page(
            [
              headline(address()),
              details(phone, info),
              pairs(arrivedAt, status),
              details(
                input('Task', 'FloorNumber', both('Floor', 'Stockwerk')),
                input('Task', 'EquipmentNr', both('Serial no.', 'Seriennr.'), { scannable: true }),
                input('Task', 'Comment', both('Comment', 'Kommentar'), { clearable: true }),
              ),
            ],
            [
              button('absent', both('Customer absent', 'Kunde nicht angetroffen'), {
                fill: 'outline',
                query: both(
                  'Report that nobody was there? The call then goes back to dispatch.',
                  'Melden, dass niemand da war? Der Auftrag geht dann zurück an die Disposition.',
                ),
              }),
              button('worked', both('Next', 'Weiter')),
            ],
          ),
        },
        'Gateway_Met',
      ),
      Gateway_Met: choice(compare('Output', 'Id', '==', 'absent'), 'Task_Absent', 'Task_Services'),

      ...servicesAndFiles(say, 'Task_Material'),
      ...materialSteps(say, 'Task_Checks'),
      Task_Checks: subProcess(
        say('Final checks', 'Schlusskontrolle'),
        'container-process',
        '_SubProcess_Checks',
        'Task_Report',
      ),
      Cancel_Checks: cancelOf('Task_Checks', 'Task_Work'),
      ...reportSteps(say, 'Task_Summary'),
      Task_Summary: screen(
        {
          name: say('Summary', 'Abschluss'),
          layoutTemplates: page(
            [
              headline(words(both('{{Task.Id}} finished?', '{{Task.Id}} fertig?'))),
              details(
                fact('Task', 'Name', both('Customer', 'Kunde')),
                fact('Task', 'EquipmentNr', both('Serial no.', 'Seriennr.')),
                fact('Task', 'Comment', both('Comment', 'Kommentar')),
              ),
            ],
            [button('done', both('Done', 'Fertig'))],
          ),
        },
        'Task_SendReports',
      ),
      Task_SendReports: sendReports('Task_Done'),
      Task_Done: setState(EnumTaskStatus.task_status_06_done, 'Task_Next'),
      Task_Next: screen(
        {
          name: say('Done', 'Erledigt'),
          layoutTemplates: page(
            [
              headline(words(both('{{Task.Id}} is done.', '{{Task.Id}} ist erledigt.'))),
              details(fact('Task', 'Comment', both('Comment', 'Kommentar'))),
            ],
            [nextCall],
          ),
        },
        'End_Call',
      ),
      End_Call: end(),

      Task_Absent: setState(EnumTaskStatus.task_status_07_customer_not_met, 'Task_Card'),
      Task_Card: screen(
        {
          name: say('Customer absent', 'Kunde nicht angetroffen'),
          layoutTemplates: page(
            [
              headline(
                words(
                  both(
                    'Please leave a card with the number of dispatch: 05999 20 40 0',
                    'Bitte eine Karte mit der Nummer der Disposition hinterlassen: 05999 20 40 0',
                  ),
                ),
              ),
            ],
            [nextCall],
          ),
        },
        'End_Absent',
      ),
      End_Absent: end(),

      Start_CallData: menuEntry(say('Call data', 'Auftragsdaten'), 1, 'Task_CallData'),
      // In a process of its own, or the close button would leave the whole call.
      Task_CallData: subProcess('', 'container-process', '_SubProcess_CallData', 'End_CallData'),
      Cancel_CallData: cancelOf('Task_CallData', 'End_CallData'),
      End_CallData: end(),
      ...remainingTime(say),
      ...nextAppointment(say),
      ...equipment(say),
    }),
  };
}

export function callDataProcess(say: Wording) {
  return {
    id: '_SubProcess_CallData',
    $type: 'bpmn:SubProcess',
    name: '',
    impl: 'container-process',
    configs: {},
    flowElements: flowElements({
      Start_Edit: start('Task_Edit'),
      Task_Edit: screen(
        {
          name: say('Call data', 'Auftragsdaten'),
          impl: 'call-details',
          layoutTemplates: page(
            [
              headline(address()),
              details(
                input('Task', 'Phone', both('Phone', 'Telefon')),
                input('Task', 'Mail', both('E-mail', 'E-Mail')),
                input('Task', 'PlanDuration', both('Planned duration (minutes)', 'Geplante Dauer (Min.)'), {
                  required: true,
                }),
              ),
            ],
            [button('save', both('Save', 'Speichern'))],
          ),
        },
        'End_Edit',
      ),
      End_Edit: end(),
    }),
  };
}

const questions = {
  en: [
    'Has everything run for five minutes without a fault?',
    'Are all covers closed and screwed tight?',
    'Is your tool bag complete?',
  ],
  de: [
    'Läuft alles seit fünf Minuten ohne Störung?',
    'Sind alle Abdeckungen zu und fest verschraubt?',
    'Ist das Werkzeug vollständig eingepackt?',
  ],
};

/** One question a round, three rounds. */
export function checkProcess(say: Wording) {
  return {
    id: '_SubProcess_Checks',
    $type: 'bpmn:SubProcess',
    name: say('Check', 'Kontrolle'),
    impl: 'container-process',
    configs: {},
    loopCharacteristics: { loopCardinality: { body: `${questions.en.length}` } },
    flowElements: flowElements({
      Start_Check: start('Task_Check'),
      Task_Check: screen(
        {
          name: say('Check', 'Kontrolle'),
          layoutTemplates: page(
            [
              teaser(both('Check {{Process.LoopCounter}} of 3', 'Kontrolle {{Process.LoopCounter}} von 3')),
              headline(words(both(questionOfRound(questions.en), questionOfRound(questions.de)))),
            ],
            [button('ok', both('OK', 'Ja'))],
          ),
        },
        'End_Check',
      ),
      End_Check: end(),
    }),
  };
}

function questionOfRound([first, second, third]: readonly string[]): string {
  return (
    `{{@if(Process.LoopCounter == 1)}}${first}` +
    `{{#elif(Process.LoopCounter == 2)}}${second}` +
    `{{#else}}${third}{{/if}}`
  );
}
