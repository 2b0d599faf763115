import { answerWith, entityNames } from '../storage/page/records';
import type { EntityRecord } from '../../src/core/entities/entity-slice';
import { button, headline, page as layout, words } from '../../server/demo/workflow/layout';
import { end, screen, service, start } from '../../server/demo/workflow/steps';
import type { StandInServer } from '../../server/start-server';
import { serveWorkflow, workingDay } from '../../e2e/serve-workflow';
import { laidOutText, logIn } from '../../e2e/technician';
import { expect, test } from '../../e2e/trial';

const rounds = 4;

/** The longest time for which the page answers nobody. Whatever else the machine does makes it longer, never shorter. */
test('the page while many records load, and while new ones arrive', async ({ page, application, server }) => {
  test.slow();
  serveWorkflow(server, textAndSync());
  putRecords(server, 20_000, 'Stored');
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Stored')).toBeVisible();
  await page.addInitScript(watchStretches);

  const loading: number[] = [];
  const arriving: number[] = [];
  for (let round = 1; round <= rounds; round++) {
    await page.goto('about:blank');
    await page.goto(application);
    await expect(laidOutText(page, 'Stored')).toBeVisible();
    loading.push(await page.evaluate(() => window.stretches.longest));
  }
  for (let round = 1; round <= rounds; round++) {
    const name = `New ${round}`;
    putRecords(server, 5_000, name);
    server.world.answers.set('MobileData', [{ delay: 1000 }]);
    await page.getByText('Synchronise').click();
    // Drawing the next screen doesn't count.
    await page.waitForTimeout(500);
    await page.evaluate(() => window.stretches.watch());
    await expect(laidOutText(page, name)).toBeVisible();
    arriving.push(await page.evaluate(() => window.stretches.longest));
  }
  const [load, arrival] = [loading, arriving].map((stretches) => Math.round(Math.min(...stretches)));
  console.log(
    `The page is held up for ${load} ms while 20,000 records load, ${arrival} ms while 5,000 arrive`,
  );
});

declare global {
  interface Window {
    stretches: { longest: number; watch(): void };
  }
}

/**
 * Runs in the page before the application, and measures from the first word of the database on. A message to itself
 * comes back as soon as the page can answer.
 */
function watchStretches(): void {
  const { port1, port2 } = new MessageChannel();
  let last = 0;
  port1.onmessage = () => {
    const now = performance.now();
    window.stretches.longest = Math.max(window.stretches.longest, now - last);
    last = now;
    port2.postMessage(null);
  };
  window.stretches = {
    longest: 0,
    watch() {
      this.longest = 0;
      if (!last) port2.postMessage(null);
      last = performance.now();
    },
  };
  window.Worker = class extends Worker {
    constructor(url: string | URL, options?: WorkerOptions) {
      super(url, options);
      this.addEventListener('message', () => window.stretches.watch(), { once: true });
    }
  };
}

/** One screen that shows a record, and a button that synchronises. */
function textAndSync(): object {
  const inEnglish = (text: string) => [{ lang: 'en', text }];
  const layoutTemplates = layout(
    [headline(words(inEnglish('{{Customer.Name}}')))],
    [button('next', inEnglish('Synchronise'))],
  );
  const steps = {
    Start_Day: start('Task_Customer'),
    Task_Customer: screen({ name: 'Customer', layoutTemplates }, 'Task_Sync'),
    Task_Sync: service('force-sync', null, 'End_Day'),
    End_Day: end(),
  };
  return workingDay(steps, ['Engineer', ...entityNames]);
}

function putRecords({ world }: StandInServer, count: number, name: string): void {
  const { Entities } = JSON.parse(answerWith(count)) as {
    Entities: Record<string, { items: EntityRecord[] }>;
  };
  for (const [entity, { items }] of Object.entries(Entities)) {
    for (const record of items) world.records.put(entity, { ...record, Name: name });
  }
}
