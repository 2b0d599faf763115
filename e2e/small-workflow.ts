import { end, menuEntry, service, start } from '../server/demo/workflow/steps';
import type { StandInServer } from '../server/start-server';
import { serveWorkflow, textScreen, workingDay } from './serve-workflow';

/** Two screens in a circle, and one beside them that the side menu opens and that reports to the server. */
const document = workingDay({
  Start_Day: start('Task_Morning'),
  Task_Morning: textScreen('Good morning', 'Begin', 'Task_Noon'),
  Task_Noon: textScreen('Enjoy your meal', 'Go on', 'End_Day'),
  End_Day: end(),
  Start_Stock: menuEntry('Car stock', 2, 'Task_Stock'),
  Task_Stock: textScreen('Twelve seals', 'Report', 'Tell_Server'),
  Tell_Server: service('confirm-notification', null, 'End_Stock'),
  End_Stock: end(),
});

export function serveSmallWorkflow(server: StandInServer): void {
  serveWorkflow(server, document);
}
