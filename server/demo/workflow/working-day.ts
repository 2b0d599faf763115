import { callDataProcess, callProcess, checkProcess } from './call-process';
import { deliveryProcess, depotProcess, stopsOfDriver } from './delivery';
import { customerProcess, poolAndCustomers, poolProcess } from './customers';
import { elementBoard } from './element-board';
import { button, details, fact, headline, page, words } from './layout';
import { materialOrdering } from './material';
import { comingDaysProcess, earlierTourProcess, otherDays } from './other-days';
import {
  cancelOf,
  choice,
  compare,
  end,
  flowElements,
  isSet,
  menuEntry,
  screen,
  service,
  start,
  subProcess,
} from './steps';
import { both, type Wording } from './wording';
import { pausesAndEmergencies } from './working-time';

const workHasStarted = 16;
const openCalls = "{{Task.items | filterByCondition('Status < 6') | length}}";
const timeStamps = { workStart: 0, workEnd: 5 };

/** The working day: choose the tour, report for work, call after call, end of work. */
export function workingDay(say: Wording, entities: readonly string[]) {
  return {
    requiredEntities: Object.fromEntries(entities.map((name) => [name, {}])),
    rootElements: {
      Process_Day: dayProcess(say),
      _SubProcess_Tour: tourProcess(say),
      _SubProcess_ComingDays: comingDaysProcess(say),
      _SubProcess_EarlierTour: earlierTourProcess(say),
      _SubProcess_Call: callProcess(say),
      _SubProcess_Depot: depotProcess(say),
      _SubProcess_Delivery: deliveryProcess(say),
      _SubProcess_Checks: checkProcess(say),
      _SubProcess_CallData: callDataProcess(say),
      _SubProcess_Pool: poolProcess(say),
      _SubProcess_Customer: customerProcess(say),
    },
  };
}

function dayProcess(say: Wording) {
  return {
    id: 'Process_Day',
    $type: 'bpmn:Process',
    name: say('Working day', 'Arbeitstag'),
    impl: 'root-process',
    configs: { disableLandscapeOrientation: false, entitiesToKeep: [] },
    flowElements: flowElements({
      Start_Day: start('Task_SelectTour'),
      Task_SelectTour: service('select-tour', null, 'Gateway_Tour'),
      Gateway_Tour: choice(isSet('Output', 'TourData'), 'Task_Tour', 'Task_NoTour'),
      Task_NoTour: screen(
        {
          name: say('No tour', 'Keine Tour'),
          layoutTemplates: page(
            [
              headline(
                words(both('There is no more work for you today.', 'Heute steht für Sie nichts mehr an.')),
              ),
            ],
            [button('again', both('Look again', 'Noch einmal nachsehen'))],
          ),
        },
        'Task_Refresh',
      ),
      Task_Refresh: service('force-sync', null, 'Task_SelectTour'),
      Task_Tour: subProcess(say('Route', 'Tour'), 'tour-process', '_SubProcess_Tour', 'End_Day'),
      End_Day: end(),

      Start_Dispatch: menuEntry(say('Dispatch', 'Disposition'), 10, 'Task_Dispatch'),
      Task_Dispatch: screen(
        {
          name: say('Dispatch', 'Disposition'),
          layoutTemplates: page(
            [
              headline(words(both('Dispatch Lindhofen', 'Disposition Lindhofen'))),
              details(
                words(both('Phone 05999 20 40 0', 'Telefon 05999 20 40 0')),
                words(both('Every day from 6:00 to 22:00', 'Täglich von 6:00 bis 22:00 Uhr')),
              ),
            ],
            [button('close', both('Close', 'Schließen'))],
          ),
        },
        'End_Dispatch',
      ),
      End_Dispatch: end(),

      ...elementBoard(say),
      ...pausesAndEmergencies(say),
      ...materialOrdering(say),
      ...otherDays(say),
      ...poolAndCustomers(say),
    }),
  };
}

function tourProcess(say: Wording) {
  return {
    id: '_SubProcess_Tour',
    $type: 'bpmn:SubProcess',
    name: say('Route', 'Tour'),
    impl: 'tour-process',
    configs: {},
    flowElements: flowElements({
      Start_Tour: start('Gateway_Started'),
      Gateway_Started: choice(compare('TourData', 'Status', '>=', workHasStarted), 'Task_List', 'Task_Begin'),
      Task_Begin: screen(
        {
          name: say('Start of work', 'Arbeitsbeginn'),
          layoutTemplates: page(
            [
              headline(
                words(both('{{Task.items | length}} calls today', 'Aufträge heute: {{Task.items | length}}')),
              ),
              details(
                fact('TourData', 'Begin', both('Start', 'Beginn'), { prefixIcon: 'time-outline' }),
                fact('TourData', 'End', both('End', 'Ende')),
                fact('TourData', 'Info', both('Info', 'Info'), { prefixIcon: 'information-circle-outline' }),
              ),
            ],
            [button('begin', both('Start work', 'Arbeit beginnen'))],
          ),
        },
        'Task_WorkStart',
      ),
      Task_WorkStart: service('send-timestamp', { Type: timeStamps.workStart }, 'Task_List'),
      Task_List: screen(
        {
          name: say('Calls', 'Aufträge'),
          impl: 'call-list',
          configs: {
            callSelectionType: 'SequentialSelection',
            allowBreak: true,
            allowIntraDayAbsence: true,
            allowGeneralAbsence: true,
            allowTrafficJam: true,
            showFinalizeButton: true,
            finalizeButtonOutputId: 'endOfWork',
            finalizeButtonLabel: both('End of work', 'Feierabend'),
            finalizeButtonQuery: both(
              `Calls still open: ${openCalls}. End work for today?`,
              `Noch offene Aufträge: ${openCalls}. Für heute Feierabend machen?`,
            ),
          },
        },
        'Gateway_List',
      ),
      Gateway_List: choice(
        compare('Output', 'Type', '==', 'CallListOutput'),
        'Gateway_Depot',
        'Task_WorkEnd',
      ),
      ...stopsOfDriver(say, 'Task_Call', 'Task_List'),
      Task_Call: subProcess(say('Call', 'Auftrag'), 'call-process', '_SubProcess_Call', 'Task_List'),
      Cancel_Call: cancelOf('Task_Call', 'Task_List'),
      Task_WorkEnd: service('send-timestamp', { Type: timeStamps.workEnd }, 'Task_Send'),
      Task_Send: screen(
        {
          name: say('Send', 'Senden'),
          impl: 'process-requests',
          layoutTemplates: page(
            [
              headline(words(both('The data of your route', 'Die Daten Ihrer Tour'))),
              details(
                words(
                  both(
                    'Please keep the application open until everything has been sent.',
                    'Bitte die App offen lassen, bis alles gesendet ist.',
                  ),
                ),
              ),
            ],
            [button('sent', both('Done', 'Fertig'))],
          ),
        },
        'End_Tour',
      ),
      End_Tour: end(),
    }),
  };
}
