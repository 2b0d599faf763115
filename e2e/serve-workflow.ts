import type { StandInServer } from '../server/start-server';

/** Lets the next technicians have this workflow, whatever the demo's own looks like today. */
export function serveWorkflow({ world }: StandInServer, document: object): void {
  const Process = Buffer.from(JSON.stringify(document)).toString('base64');
  world.answers.set('MobileGetWorkflow', [{ times: 100, fields: { Process } }]);
}
