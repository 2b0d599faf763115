import { expect, type Locator, type Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';
import { callCard, nextOfReport } from '../running-line/working-day';

export const callReport = 1;
export const customerReport = 2;

export function input(page: Page, id: string): Locator {
  return page.locator(`[id="${id}"]:visible`).locator('input, textarea').first();
}

export function save(page: Page): Locator {
  return page.locator('#save_button:visible:not([disabled])');
}

/** Each call of the report workflow begins with its report. */
export async function openReport(page: Page, customer: string): Promise<void> {
  await callCard(page, customer).getByText(customer).click();
  await expect(nextOfReport(page)).toBeVisible();
}

/** What arrived of a kind of report, each as its rows "name=value" in their order. */
export function arrivedReports({ world }: StandInServer, type: number): string[][] {
  return world.received.all
    .filter(
      ({ service, body }) => service === 'MobileSendReportData' && body.includes(`<ReportType>${type}<`),
    )
    .map(({ body }) =>
      [...body.matchAll(/<Name>(.*?)<\/Name><Value>(.*?)<\/Value>/gs)].map(
        ([, name, value]) => `${name}=${value}`,
      ),
    );
}

export function arrivedSignatures({ world }: StandInServer): number[][] {
  return world.received.all
    .filter(({ service }) => service === 'MobileSendSignature')
    .map(({ body }) => [...Buffer.from(/<PolyLines>(.*?)<\/PolyLines>/.exec(body)![1], 'base64')]);
}

/** How many strokes are to be seen on the pad. */
export function strokesOn(pad: Locator): Promise<number> {
  return pad.evaluate(async (pad) => {
    const strokes = await (pad as HTMLElement & { getData(): Promise<unknown[]> }).getData();
    return strokes.length;
  });
}
