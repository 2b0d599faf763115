import { button, details, fact, headline, listItem, page, sideBySide, teaser, words } from './layout';
import {
  cancelOf,
  choice,
  compare,
  end,
  flowElements,
  menuEntry,
  screen,
  start,
  type Step,
  subProcess,
} from './steps';
import { both, type Wording } from './wording';

const begin = fact('TourData', 'Begin', both('Start', 'Beginn'));
const finish = fact('TourData', 'End', both('End', 'Ende'));

/** Side lines that lead out of the present day. */
export function otherDays(say: Wording): Readonly<Record<string, Step>> {
  return { ...comingDays(say), ...calendarAndJournal(say), ...earlierTours(say) };
}

/** The calls of all tours ahead, as a list or in a calendar. Whatever is ready can be worked on from here, too. */
export function comingDaysProcess(say: Wording) {
  return {
    id: '_SubProcess_ComingDays',
    $type: 'bpmn:SubProcess',
    name: say('Calls', 'Aufträge'),
    impl: 'tour-process',
    configs: {},
    flowElements: flowElements({
      Start_ComingCalls: start('Task_ComingCalls'),
      Task_ComingCalls: screen(
        {
          name: say('Coming days', 'Nächste Tage'),
          impl: 'call-list',
          configs: {
            showFutureTourCalls: true,
            absenceFeedback: 'Manual',
            maxTimeOverDraft: 30,
            allowBreak: true,
            allowIntraDayAbsence: true,
            allowGeneralAbsence: true,
            allowTrafficJam: true,
            showFinalizeButton: true,
            finalizeButtonLabel: both('Close', 'Schließen'),
          },
        },
        'Gateway_ComingCalls',
      ),
      Gateway_ComingCalls: choice(
        compare('Output', 'Type', '==', 'CallListOutput'),
        'Task_ComingCall',
        'End_ComingCalls',
      ),
      Task_ComingCall: subProcess(
        say('Call', 'Auftrag'),
        'call-process',
        '_SubProcess_Call',
        'Task_ComingCalls',
      ),
      Cancel_ComingCall: cancelOf('Task_ComingCall', 'Task_ComingCalls'),
      End_ComingCalls: end(),
    }),
  };
}

function comingDays(say: Wording): Readonly<Record<string, Step>> {
  const name = say('Coming days', 'Nächste Tage');
  return {
    Start_ComingDays: menuEntry(name, 2, 'Task_ComingDays'),
    Task_ComingDays: subProcess(name, 'tour-process', '_SubProcess_ComingDays', 'End_ComingDays'),
    End_ComingDays: end(),
  };
}

/** Their screens never finish: they are left by the side menu. */
function calendarAndJournal(say: Wording): Readonly<Record<string, Step>> {
  const calendar = say('Calendar', 'Kalender');
  const journal = say('Journal', 'Journal');
  return {
    Start_Calendar: menuEntry(calendar, 3, 'Task_Calendar'),
    Task_Calendar: screen({ name: calendar, impl: 'scheduler' }, 'End_Calendar'),
    End_Calendar: end(),

    Start_Journal: menuEntry(journal, 8, 'Task_Journal'),
    Task_Journal: screen(
      { name: journal, impl: 'worker-journal', configs: { maxNumberOfDaysInThePast: 14 } },
      'End_Journal',
    ),
    End_Journal: end(),
  };
}

/** Choose a tour that is over, and look at it. */
function earlierTours(say: Wording): Readonly<Record<string, Step>> {
  const tours = say('Earlier routes', 'Frühere Touren');
  return {
    Start_Tours: menuEntry(tours, 9, 'Task_Tours'),
    Task_Tours: screen(
      {
        name: tours,
        impl: 'tour-list',
        layoutTemplates: {
          tourListItem: listItem(
            3,
            teaser(both('{{TourData.Date}}', '{{TourData.Date}}'), { prefixed: false }),
            sideBySide(begin, finish, fact('TourData', 'DayTrip', both('Route', 'Tour'))),
          ),
        },
      },
      'Task_EarlierTour',
    ),
    Task_EarlierTour: subProcess(
      say('Route', 'Tour'),
      'tour-process',
      '_SubProcess_EarlierTour',
      'End_Tours',
    ),
    End_Tours: end(),
  };
}

/** Works on the tour that was chosen before. */
export function earlierTourProcess(say: Wording) {
  return {
    id: '_SubProcess_EarlierTour',
    $type: 'bpmn:SubProcess',
    name: say('Route', 'Tour'),
    impl: 'tour-process',
    configs: {},
    flowElements: flowElements({
      Start_EarlierTour: start('Task_TourDetails'),
      Task_TourDetails: screen(
        {
          name: say('Route', 'Tour'),
          impl: 'tour-details',
          layoutTemplates: page(
            [
              headline(words(both('{{Task.items | length}} calls', 'Aufträge: {{Task.items | length}}'))),
              details(fact('TourData', 'Date', both('Date', 'Datum')), begin, finish),
            ],
            [button('close', both('Close', 'Schließen'))],
          ),
        },
        'End_EarlierTour',
      ),
      End_EarlierTour: end(),
    }),
  };
}
