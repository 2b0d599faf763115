/*
 * Renders the state of a `DemoWorld` as one page of HTML, with forms and buttons that describe
 * changes to it. Each section is built by a function of its own with `html`, which escapes
 * inserted values and lets through markup that it made itself. Nothing here changes the world:
 * forms carry `data-change` and buttons `data-send`, and the script of the page turns these into
 * POST requests. The script also fetches this page again and swaps sections by their ids, so ids
 * and field names are shared with it.
 */
import { messageCatalogue } from '../../src/sync/messages/message-catalogue';
import { workflowNames } from '../demo/workflows';
import type { DemoWorld } from './demo-world';
import { type Html, html } from './html';
import type { PlannedAnswer } from './planned-answers';
import type { ReceivedRequest } from './request-log';

/**
 * The choices for a planned answer; the chosen name becomes the key under `answers` in the change
 * that is sent.
 */
const services = [
  ...Object.keys(messageCatalogue),
  'MobileData',
  'MobileSetGeolocation',
  'LeafletMapProvider',
].sort();

/** What came in and what goes out next, for a person to read and to set. */
export function demoPage(world: DemoWorld): string {
  // The script replaces "received", "planned" and "situation" as whole sections, so these ids must
  // be present even when a list is empty. "silence" lies outside them and keeps its state through
  // a refresh.
  return html`<!doctype html>
    <html lang="en">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width" />
        <title>Stand-in server</title>
        <link rel="icon" href="data:," />
        <link rel="stylesheet" href="/__demo/page.css" />
        <script src="/__demo/page.js" defer></script>
      </head>
      <body>
        <header>
          <h1>Stand-in server</h1>
          <p id="silence" hidden>does not answer</p>
        </header>
        <main>
          <div class="controls">${plannedAnswers(world)} ${situation(world)} ${data(world)}</div>
          <section id="received">
            <h2>Received</h2>
            ${receivedList(world.received.all)}
          </section>
        </main>
      </body>
    </html>`.markup;
}

function receivedList(requests: readonly ReceivedRequest[]): Html {
  if (!requests.length) return html`<p class="empty">Nothing yet.</p>`;
  // Newest first. `toReversed` makes a copy, so the log itself keeps its order.
  return html`<ol>
    ${requests.toReversed().map(receivedRequest)}
  </ol>`;
}

function receivedRequest({ nr, time, service, headers, body, repeats, problem, answer }: ReceivedRequest) {
  // A request without an answer counts as status 0 here: it shows "no answer" but is not marked as
  // failed unless it has a problem. An answer of 404 is marked even without one.
  const hasFailed = problem !== undefined || (answer?.status ?? 0) >= 400;
  // The id comes from the number of the request, not its place in the list, so the script finds
  // the same entry again after new ones came in and can keep it unfolded. The header lines end in
  // a line break of their own, as `html` joins a list without anything between.
  return html`<li>
    <details id="request-${nr}">
      <summary>
        <time datetime="${time}">${new Date(time).toLocaleTimeString('de-DE')}</time>
        <strong>${service}</strong>
        ${repeats && html`<span class="mark">repeats ${repeats}</span>`}
        <span class="${hasFailed ? 'status failed' : 'status'}">${answer?.status ?? 'no answer'}</span>
      </summary>
      ${problem && html`<p class="problem">${problem}</p>`}
      <h3>Headers</h3>
      <pre>${Object.entries(headers).map(([name, value]) => `${name}: ${value}\n`)}</pre>
      <h3>Body</h3>
      <pre>${readable(body)}</pre>
      <h3>Answer</h3>
      <pre>${readable(answer?.body ?? '')}</pre>
    </details>
  </li>`;
}

function plannedAnswers({ answers }: DemoWorld): Html {
  // One entry for each plan, so a service with two plans is listed twice.
  const planned = Object.entries(answers.all).flatMap(([service, plans]) =>
    plans.map((plan) => html`<li><strong>${service}</strong> ${describe(plan)}</li>`),
  );
  // Fields left blank are not sent. The names of the others must be members that `checkPlan`
  // knows, or the change is refused; `service` is the exception, as the script takes it out to use
  // as the key.
  return html`<section id="planned">
    <h2>Next answers</h2>
    ${
      planned.length
        ? html`<ul>
            ${planned}
          </ul>`
        : html`<p class="empty">As the data says.</p>`
    }
    <form data-change="answers">
      <label
        >Message<select name="service">
          ${services.map((name) => html`<option>${name}</option>`)}
        </select></label
      >
      <label>Result code<input name="result" type="number" /></label>
      <label>HTTP status<input name="status" type="number" /></label>
      <label>Delay in ms<input name="delay" type="number" min="0" /></label>
      <label>
        Connection
        <select name="connection">
          <option value="">answers</option>
          <option value="cut">is cut</option>
          <option value="silent">stays silent</option>
        </select>
      </label>
      <label>Times<input name="times" type="number" min="1" value="1" /></label>
      <button>Set</button>
    </form>
  </section>`;
}

function situation({ workflow, refusesCredentials, records }: DemoWorld): Html {
  const others = workflowNames.filter((name) => name !== workflow);
  // The buttons offer what differs from the present state, so "Be an odd server" turns into "Be a
  // plain server" once it has taken effect. Credentials have no button for the way back, since a
  // login ends the refusal. A condition that is false leaves nothing behind, because `html` drops
  // false.
  return html`<section id="situation">
    <h2>Situation</h2>
    <p>
      Workflow "${workflow}" is served.
      ${refusesCredentials && html`<strong>Every credential is refused until the next login.</strong>`}
    </p>
    ${others.map((name) => changeButton(`Serve "${name}"`, { workflow: name }))}
    ${
      records.isOdd
        ? changeButton('Be a plain server', { isOdd: false })
        : changeButton('Be an odd server', { isOdd: true })
    }
    ${!refusesCredentials && changeButton('Refuse credentials', { refusesCredentials: true })}
    ${changeButton('Reset everything', { reset: true }, 'danger')}
  </section>`;
}

function data({ records }: DemoWorld): Html {
  // This section is not among those that the script refreshes, so its counts are those from when
  // the page was loaded. The links lead to the records as JSON. In the form, an id that is not yet
  // known makes a new record.
  return html`<section id="data">
    <h2>Data</h2>
    <p>
      ${records.entityNames.map(
        (name) => html`<a href="/__demo/records/${name}">${name}&nbsp;${records.all(name).length}</a> `,
      )}
    </p>
    <form data-change="records">
      <label
        >Type<select name="entity">
          ${records.entityNames.map((name) => html`<option>${name}</option>`)}
        </select></label
      >
      <label>Id<input name="id" required /></label>
      <label class="wide"
        >Changed fields as JSON, or null to delete<input name="fields" value="{}" required
      /></label>
      <button>Change</button>
    </form>
  </section>`;
}

function changeButton(label: string, change: object, kind = ''): Html {
  // The change travels as JSON in an attribute. `html` writes its quotes as "&#34;", and the
  // browser turns them back before the script parses the text.
  return html`<button class="${kind}" type="button" data-send="${JSON.stringify(change)}">${label}</button>`;
}

function describe(plan: PlannedAnswer): string {
  // A plan with `times` 2 and `connection` "cut" reads: times 2, connection "cut".
  return Object.entries(plan)
    .map(([name, value]) => `${name} ${JSON.stringify(value)}`)
    .join(', ');
}

/** JSON and XML with a line for each member. */
function readable(body: string): string {
  // Breaks lines just where one tag directly follows another; text between tags stays untouched.
  if (body.startsWith('<')) return body.replace(/></g, '>\n<');
  try {
    return JSON.stringify(JSON.parse(body), null, 2);
  } catch {
    return body; // plain text is readable as it stands
  }
}
