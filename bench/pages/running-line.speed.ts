import type { Page } from '@playwright/test';
import { answerWith } from '../storage/page/records';
import type { EntityRecord } from '../../src/core/entities/entity-slice';
import { translationNr } from '../../server/records/visible-records';
import type { StandInServer } from '../../server/start-server';
import {
  callCard,
  finishReports,
  leaveStep,
  openCall,
  press,
  startWork,
} from '../../e2e/running-line/working-day';
import { expect, test } from '../../e2e/trial';
import { slowDown } from './slow-down';

// Other work of this machine makes everything slower: only the best of some tries tells.

test('the current task after a restart', async ({ page, application, server }) => {
  test.slow();
  addRecords(server);
  await startWork(page, application, server);
  await openCall(page, 'Hallenbad Lindhofen');

  await slowDown(page, 4);
  await page.addInitScript(noteWhenShown, { text: 'Set off' });
  const restarts: number[] = [];
  for (let attempt = 1; attempt <= 4; attempt++) {
    await page.goto('about:blank');
    await page.goto(application);
    restarts.push(await shownAfter(page));
  }
  console.log(
    `A restart with ${countRecords(server)} records: the task shows after ${Math.min(...restarts)} ms on a processor slowed 4 times`,
  );
});

test('the next screen after a tap', async ({ page, application, server }) => {
  await startWork(page, application, server);
  const times: Record<string, number[]> = {};
  const measure = async (tap: () => Promise<void>, next: string) => {
    await page.evaluate(noteWhenShown, { text: next, sinceClick: true });
    await tap();
    (times[next] ??= []).push(await shownAfter(page));
  };
  // Behind these comes a break: the next call is only to be looked at.
  for (const customer of ['Hallenbad Lindhofen', 'Feuerwache 2']) {
    await openCall(page, customer);
    await measure(() => press(page, 'Set off'), 'Arrived');
    await measure(() => press(page, 'Arrived'), 'Customer absent');
    await press(page, 'Next');
    await leaveStep(page, 'Services');
    await leaveStep(page, 'Photos and documents');
    await measure(() => leaveStep(page, 'Material'), 'OK');
    await press(page, 'OK', 'OK', 'OK');
    await finishReports(page);
    await press(page, 'Done', 'Next call');
    await expect(callCard(page, customer)).toContainText('Completed');
  }
  const best = Object.values(times).map((ofTap) => Math.min(...ofTap));
  console.log(`A tap on a finishing button: the next screen shows after ${best.join(', ')} ms`);
});

declare global {
  interface Window {
    /** Milliseconds until the awaited button was on the screen. */
    shownAfter: Promise<number>;
  }
}

/** Runs in the page. */
function noteWhenShown({ text, sinceClick }: { text: string; sinceClick?: boolean }): void {
  window.shownAfter = new Promise((resolve) => {
    const isShown = (button: Element) =>
      button.textContent?.includes(text) && button.getClientRects().length > 0;
    const look = (since: number) => {
      const isThere = [...document.querySelectorAll('oxel-button')].some(isShown);
      // What a frame has drawn is on the screen by the next task.
      if (isThere) setTimeout(() => resolve(Math.round(performance.now() - since)));
      else requestAnimationFrame(() => look(since));
    };
    if (sinceClick)
      addEventListener('click', ({ timeStamp }) => look(timeStamp), { capture: true, once: true });
    else look(0);
  });
}

function shownAfter(page: Page): Promise<number> {
  return page.evaluate(() => window.shownAfter);
}

/** Fills up the server with 20,000 records that this technician gets, beside the few of the demo. */
function addRecords({ world }: StandInServer): void {
  // A quarter is of types that the demo's workflow doesn't ask for, or of other technicians.
  const { Entities } = JSON.parse(answerWith(26_700, 1000)) as {
    Entities: Record<string, { items: EntityRecord[] }>;
  };
  for (const [entity, { items }] of Object.entries(Entities)) {
    for (const record of items)
      world.records.put(entity, entity === 'Translation' ? inEnglish(record) : record);
  }
}

function inEnglish(translation: EntityRecord): EntityRecord {
  return { ...translation, NR: translationNr(Number(translation['NR']), 10) };
}

/** What the first synchronisation after the login brought. */
function countRecords({ world }: StandInServer): number {
  const { answer } = world.received.all.find(({ service }) => service === 'MobileData')!;
  const { Entities } = JSON.parse(answer!.body) as { Entities: Record<string, { items: unknown[] }> };
  return Object.values(Entities).reduce((sum, { items }) => sum + items.length, 0);
}
