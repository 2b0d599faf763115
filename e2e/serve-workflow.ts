import { button, headline, page, words } from '../server/demo/workflow/layout';
import { flowElements, screen, type Step } from '../server/demo/workflow/steps';
import type { WorkflowText } from '../server/demo/workflow/wording';
import type { StandInServer } from '../server/start-server';

/** For trials that read the screen in English. */
export function inEnglish(text: string): WorkflowText {
  return [{ lang: 'en', text }];
}

/** A screen that says one thing, with a button that leads on. */
export function textScreen(text: string, next: string, to: string, impl?: string): Step {
  const layoutTemplates = page([headline(words(inEnglish(text)))], [button('next', inEnglish(next))]);
  return screen({ name: text, impl, layoutTemplates }, to);
}

/** Lets the next technicians have this workflow, whatever the demo's own looks like today. */
export function serveWorkflow({ world }: StandInServer, document: object): void {
  const Process = Buffer.from(JSON.stringify(document)).toString('base64');
  world.answers.set('MobileGetWorkflow', [{ times: 100, fields: { Process } }]);
}

const usualEntities = ['Engineer', 'Task', 'TourData', 'Settings'];

/** A workflow of one process, which begins anew at its end. */
export function workingDay(steps: Parameters<typeof flowElements>[0], entityNames = usualEntities): object {
  const day = {
    id: 'Process_Day',
    $type: 'bpmn:Process',
    name: 'Working day',
    impl: 'root-process',
    configs: {},
    flowElements: flowElements(steps),
  };
  return {
    requiredEntities: Object.fromEntries(entityNames.map((name) => [name, {}])),
    rootElements: { [day.id]: day },
  };
}
