import { test as base, type Locator, type Page } from '@playwright/test';
import { execFile } from 'node:child_process';
import { existsSync } from 'node:fs';
import { mkdir, rename, rm } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import { dirname, join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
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
    async ({}, use, { project }) => {
      const server = await serveFolder(await buildOnce(join(project.outputDir, 'development-build')));
      await use(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
      server.close();
    },
    { scope: 'worker', timeout: 240_000 },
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
    // Without a finger: the rooms move under it, and the next tap would pass for the second of a double tap.
    await this.page.locator('ion-segment-button').filter({ has: name }).dispatchEvent('click');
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

/** The first worker builds for all: side by side they would hold up every other trial. */
async function buildOnce(folder: string): Promise<string> {
  const unfinished = `${folder}-unfinished`;
  while (!existsSync(folder)) {
    if ((await makeFolder(unfinished)) && !existsSync(folder)) {
      try {
        await buildForDevelopment(unfinished);
        await rename(unfinished, folder);
      } finally {
        await rm(unfinished, { recursive: true, force: true });
      }
    }
    await pause(100);
  }
  return join(folder, 'browser');
}

/** False where another worker has made it. */
async function makeFolder(folder: string): Promise<boolean> {
  await mkdir(dirname(folder), { recursive: true });
  return mkdir(folder).then(
    () => true,
    () => false,
  );
}

async function buildForDevelopment(folder: string): Promise<void> {
  await promisify(execFile)(
    'npx',
    ['ng', 'build', '--configuration', 'development', '--output-path', folder],
    { cwd: fileURLToPath(new URL('../..', import.meta.url)) },
  );
}
