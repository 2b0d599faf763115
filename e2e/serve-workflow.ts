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

type Steps = Parameters<typeof flowElements>[0];

/** An entry of a workflow's root elements. */
export function processOf(
  id: string,
  impl: string,
  steps: Steps,
  configs = {},
  name = 'Working day',
): Record<string, object> {
  const $type = impl === 'root-process' ? 'bpmn:Process' : 'bpmn:SubProcess';
  return { [id]: { id, $type, name, impl, configs, flowElements: flowElements(steps) } };
}

const usualEntities = ['Engineer', 'Task', 'TourData', 'Settings'];

/** A workflow of one process, which begins anew at its end, and of those that it calls. */
export function workingDay(steps: Steps, entityNames = usualEntities, called = {}): object {
  return {
    requiredEntities: Object.fromEntries(entityNames.map((name) => [name, {}])),
    rootElements: { ...processOf('Process_Day', 'root-process', steps), ...called },
  };
}
