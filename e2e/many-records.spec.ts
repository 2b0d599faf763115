import { answerWith, entityNames } from '../bench/storage/page/records';
import type { EntityRecord } from '../src/core/entities/entity-slice';
import { button, headline, page as layout, words } from '../server/demo/workflow/layout';
import { end, screen, service, start } from '../server/demo/workflow/steps';
import type { StandInServer } from '../server/start-server';
import { serveWorkflow, workingDay } from './serve-workflow';
import { laidOutText, logIn } from './technician';
import { expect, test } from './trial';

// A trace is work for the page, too.
test.use({ trace: 'off' });

/** Milliseconds after which a tap feels unheard. */
const longestStretch = 50;

test('the page answers at any time while many records load, and while new ones arrive', async ({
  page,
  application,
  server,
}) => {
  test.slow();
  server.world.reset();
  serveWorkflow(server, textAndSync());
  putRecords(server, 20_000, 'Stored');
  await logIn(page, application, server);
  await expect(laidOutText(page, 'Stored')).toBeVisible();
  await page.addInitScript(watchStretches);

  // Whatever else the machine does makes a stretch longer, never shorter: one good attempt tells enough.
  await expect(async () => {
    await page.goto('about:blank');
    await page.goto(application);
    await expect(laidOutText(page, 'Stored')).toBeVisible();
    expect(await page.evaluate(() => window.stretches.longest)).toBeLessThan(longestStretch);
  }).toPass({ timeout: 45_000 });

  let round = 0;
  await expect(async () => {
    const name = `New ${++round}`;
    putRecords(server, 5_000, name);
    server.world.answers.set('MobileData', [{ delay: 1000 }]);
    await page.getByText('Synchronise').click();
    // Drawing the next screen doesn't count.
    await page.waitForTimeout(500);
    await page.evaluate(() => window.stretches.watch());
    await expect(laidOutText(page, name)).toBeVisible();
    expect(await page.evaluate(() => window.stretches.longest)).toBeLessThan(longestStretch);
  }).toPass({ timeout: 45_000 });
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
