/*
 * Measures how soon a report of 300 items shows its first field, and how long a typed letter keeps
 * the page busy. The server first gets a generated template, then the test opens a report three
 * times, types into its first field and cancels. Both clocks run inside the page, so the round
 * trips between test and browser don't count. The opening time travels through a promise on the
 * window, the typing times as the result of the evaluated function.
 */
import type { Page } from '@playwright/test';
import { serveReportWorkflow } from '../../e2e/reports/report-workflow';
import { logIn } from '../../e2e/technician';
import { expect, test } from '../../e2e/trial';
import type { StandInServer } from '../../server/start-server';

// Other work of this machine makes everything slower: only the best of some tries tells.

const items = 300;
/**
 * Handed to the page as an argument, because a function evaluated there can't see the constants of
 * this module.
 */
const letters = 'Circulation pump 2 runs again';

test('a large report', async ({ page, application, server }) => {
  serveReportWorkflow(server);
  designReport(server);
  await logIn(page, application, server);

  const openings: number[] = [];
  const keystrokes: number[] = [];
  for (const customer of ['Hallenbad Lindhofen', 'Wasserwerk Lindetal', 'Hallenbad Lindhofen']) {
    const card = page.locator('oxel-tour-item:visible').filter({ hasText: customer }).getByText(customer);
    await expect(card).toBeVisible();
    // The listener must be in place before the tap. It serves a single click, so each opening
    // needs a new one.
    await page.evaluate(noteOpening);
    await card.click();
    openings.push(await page.evaluate(() => window.openedAfter));
    // The last item, F299, must be there before typing starts, or the building of the remaining
    // fields would count as typing time.
    await expect(page.locator(`#F${items - 1}:visible`)).toBeAttached();
    keystrokes.push(...(await typeInto(page)));
    await page.locator('#cancelButton:visible').click();
  }
  console.log(`A report of ${items} items: its first fields show after ${Math.min(...openings)} ms`);
  console.log(`A letter typed in it: ${Math.min(...keystrokes).toFixed(1)} ms`);
});

declare global {
  interface Window {
    /** Milliseconds from the tap to the report. */
    openedAfter: Promise<number>;
  }
}

/** Runs in the page. */
function noteOpening(): void {
  window.openedAfter = new Promise((resolve) => {
    const look = (since: number) => {
      // An element that isn't displayed has no client rectangles, so a hidden field F0 doesn't end
      // the wait.
      const isThere = [...document.querySelectorAll('#F0 input')].some(
        (field) => field.getClientRects().length,
      );
      // What a frame has drawn is on the screen by the next task.
      if (isThere) setTimeout(() => resolve(Math.round(performance.now() - since)));
      else requestAnimationFrame(() => look(since));
    };
    // The time stamp of the event is the start, so a delay before this listener runs is counted
    // too. Capturing on the window puts it ahead of handlers further down.
    addEventListener('click', ({ timeStamp }) => look(timeStamp), { capture: true, once: true });
  });
}

/** How long each letter keeps the page busy until it is drawn. */
async function typeInto(page: Page): Promise<number[]> {
  return page.locator('#F0:visible input').evaluate(async (field: HTMLInputElement, letters) => {
    const times: number[] = [];
    for (const letter of letters) {
      // Setting the value by script fires no event, so the input event is sent by hand. It is
      // composed in order to cross the borders of shadow roots.
      field.value += letter;
      const start = performance.now();
      field.dispatchEvent(new Event('input', { bubbles: true, composed: true }));
      // The timeout set within the frame callback runs after that frame, so the time includes the
      // handlers and the drawing.
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
      times.push(performance.now() - start);
    }
    return times;
  }, letters);
}

/** Texts, ticks, numbers and dates; every fifth one shows only after a tick. */
function designReport({ world }: StandInServer): void {
  // The position modulo 5 picks the kind: F7 gives 2, a field that depends on the condition
  // "Ticked".
  const kinds = [
    (id: string) => `<field id="${id}" default="Call {2}"/>`,
    (id: string) => `<check id="${id}" text="Checked"/>`,
    (id: string) => `<field id="${id}" visibleIf="Ticked"/>`,
    (id: string) =>
      `<field id="${id}"/><validation id="rules of ${id}" target="${id}"><rule type="10"/><rule type="7" value="0"/></validation>`,
    (id: string) => `<datetime id="${id}" type="1"/>`,
  ];
  const names = Array.from({ length: items }, (_, at) => `F${at}`);
  // F1 is a check, since 1 % 5 is 1. Its value 1 fulfils the condition that F2, F7, F12 and so on
  // wait for.
  const condition =
    '<validation id="Tick" target="F1"><rule type="2" value="1"/></validation><condition id="Ticked"><ref target="Tick"/></condition>';
  // The list of items must match the XML by name. Report is entry 0 and Page1 entry 1 below it;
  // the fields start at 2 with the page as parent, so F0 has ReportIndex 2.
  world.records.change('ReportTemplateData', 1, {
    TemplateXml: `<report type="1"><page title="">${names.map((id, at) => kinds[at % kinds.length](id)).join('')}${condition}</page></report>`,
    TemplateDataItems: JSON.stringify(
      ['Report', 'Page1', ...names].map((Name, at) => ({
        Name,
        Value: '',
        ReportIndex: at,
        ParentIndex: at > 1 ? 1 : 0,
        Type: 1,
      })),
    ),
  });
  world.records.change('Task', 21, { ReportTemplateNo: 1 });
}
