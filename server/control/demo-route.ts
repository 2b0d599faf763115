/*
 * Answers the requests under "/__demo", through which a person or a trial looks at the `DemoWorld`
 * and changes it. A POST goes through `applyChanges`, which works directly on the world it is
 * given; a GET yields the page, the state as JSON, records, or a file that the page needs. Each
 * path ends in a `Reply` for the caller to send, except that unexpected errors are thrown on.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { refuse, reply, type Reply } from '../http/reply';
import { FormatError } from '../messages/format-error';
import { parseJson } from '../messages/json-values';
import { applyChanges } from './demo-changes';
import { demoPage } from './demo-page';
import type { DemoWorld } from './demo-world';
import { themeProperties } from './theme-properties';

interface DemoRequest {
  readonly method: string;
  readonly path: string;
  readonly body: string;
  readonly accept?: string;
}

/** "/__demo": a page for people, JSON for trials. GET shows, POST changes (`DemoChanges`). */
export function answerDemo({ method, path, body, accept = '' }: DemoRequest, world: DemoWorld): Reply {
  // A POST to any other path falls through to the 405 below.
  if (method === 'POST' && path === '/__demo') return change(body, world);
  if (method !== 'GET') return refuse(405, 'GET shows, POST changes.');
  if (path === '/__demo') {
    // The same address serves both: without `text/html` in the header "Accept", the answer is
    // JSON.
    return accept.includes('text/html')
      ? reply(200, demoPage(world), 'text/html; charset=utf-8')
      : reply(200, overview(world));
  }
  // "/__demo/records/Engineer" splits into "", "__demo", "records" and "Engineer"; the first two
  // are skipped.
  const [, , room, entity] = path.split('/');
  if (room === 'records') return reply(200, entity ? world.records.all(entity) : allRecords(world));
  // `hasOwn` keeps inherited names such as "toString" from being taken for a file.
  return Object.hasOwn(files, room) ? files[room]() : refuse(404, `There is nothing at ${path}.`);
}

function change(body: string, world: DemoWorld): Reply {
  try {
    applyChanges(parseJson(body, 'body'), world);
    return reply(200, {});
  } catch (error) {
    // Changes are applied one by one, so those done before the faulty one remain in spite of the
    // 400.
    if (error instanceof FormatError) return refuse(400, error.message);
    throw error;
  }
}

function overview({ received, answers, workflow, refusesCredentials, preview, records }: DemoWorld) {
  return {
    received: received.all,
    answers: answers.all,
    workflow,
    refusesCredentials,
    isOdd: records.isOdd,
    preview: preview.received,
  };
}

function allRecords({ records }: DemoWorld) {
  return Object.fromEntries(records.entityNames.map((name) => [name, records.all(name)]));
}

const fonts = createRequire(import.meta.url);
/**
 * Gives a function, so the font is read when it is asked for and not at the start.
 */
const font = (weight: number) => () =>
  reply(
    200,
    readFileSync(fonts.resolve(`@fontsource/fira-sans/files/fira-sans-latin-${weight}-normal.woff2`)),
    'font/woff2',
  );
const file = (name: string) => readFileSync(new URL(name, import.meta.url), 'utf8');

const files: Readonly<Record<string, () => Reply>> = {
  'page.css': () => reply(200, themeProperties() + file('./page.css'), 'text/css; charset=utf-8'),
  'page.js': () => reply(200, file('./page.js'), 'text/javascript; charset=utf-8'),
  'fira-400.woff2': font(400),
  'fira-600.woff2': font(600),
};
