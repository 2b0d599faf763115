import { test as base, type Locator, type Page } from '@playwright/test';
import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { serveFolder } from '../../scripts/static-server.mjs';

interface Trial {
  gallery: Gallery;
}

interface Worker {
  /** Address of a development build: the finished application has no gallery. */
  developmentBuild: string;
}

export const test = base.extend<Trial, Worker>({
  developmentBuild: [
    async ({}, use) => {
      const folder = mkdtempSync(join(tmpdir(), 'oxel-gallery-'));
      try {
        buildForDevelopment(folder);
        const server = await serveFolder(join(folder, 'browser'));
        await use(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
        server.close();
      } finally {
        rmSync(folder, { recursive: true });
      }
    },
    { scope: 'worker', timeout: 180_000 },
  ],
  gallery: async ({ page, developmentBuild }, use) => {
    await page.goto(developmentBuild);
    await page.getByTestId('loginButton').waitFor();
    await page.evaluate(() => (location.hash = '#/gallery'));
    await page.locator('oxel-kit-samples').waitFor();
    await use(new Gallery(page));
  },
});

export { expect } from '@playwright/test';

export class Gallery {
  static readonly rooms = [
    'Kit',
    'Tables',
    'Display',
    'Controls',
    'Lists',
    'Messages',
    'Frame',
    'Day',
    'Signature',
  ] as const;

  constructor(private readonly page: Page) {}

  /** Done when every component of the room has drawn itself; one that nobody has defined never does. */
  async enter(room: (typeof Gallery.rooms)[number]): Promise<void> {
    const name = this.page.getByText(room, { exact: true });
    await this.page.locator('ion-segment-button').filter({ has: name }).click();
    await this.page.locator(`main[data-room="${room}"]`).waitFor();
    await this.page.waitForFunction(() =>
      [...document.querySelectorAll('oxel-exhibit .stage')].every((stage) =>
        stage.querySelector(':scope > .hydrated, :scope > :not(:defined)'),
      ),
    );
  }

  /** A component at work, with the members given to it. */
  async show(
    room: (typeof Gallery.rooms)[number],
    tag: string,
    members: Record<string, unknown> = {},
  ): Promise<Locator> {
    await this.enter(room);
    const element = this.page.locator(`oxel-exhibit ${tag}.hydrated`).first();
    await element.evaluate((shown, given) => void Object.assign(shown, given), members);
    return element;
  }

  /** What the components have told, the latest first: their event's name and detail. */
  async told(): Promise<string[]> {
    // What was told last is drawn by the next frame.
    await this.page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))));
    const lines = await this.page.locator('oxel-gallery .log li').allInnerTexts();
    return lines.map((line) => line.replace(/^\S+ /, ''));
  }
}

function buildForDevelopment(folder: string): void {
  execFileSync('npx', ['ng', 'build', '--configuration', 'development', '--output-path', folder], {
    cwd: fileURLToPath(new URL('../..', import.meta.url)),
  });
}
