import example from '../../server/demo/workflow/example.json' with { type: 'json' };
import type { StandInServer } from '../../server/start-server';
import { laidOutText } from '../technician';
import { expect, test } from '../trial';
import { button, callCard, logInToExample, readLog, reopenAfter, tapOften } from './technician-in-example';

/** The messages in their order, with the states that calls were given. */
function messages({ world }: StandInServer): string {
  // Requests to the map provider are left out, so that they can't come between the messages whose
  // order is compared.
  const messages = world.received.all.filter(({ service }) => service !== 'LeafletMapProvider');
  // A change of state is named by its number: a body with <State>4 becomes "state 4", while other
  // messages keep the name of their service. A body without a number would give "state undefined",
  // which none of the patterns below accepts.
  const names = messages.map(({ service, body }) =>
    service === 'MobileSetCallState' ? `state ${/<State>(\d+)/.exec(body)?.[1]}` : service,
  );
  return names.join(', ');
}

test('a call leads through its loop, also when the application is closed in the middle of it', async ({
  page,
  application,
  server,
  complaints,
}) => {
  await logInToExample(page, application, server);
  await callCard(page).click();
  await button(page, 'Arrived').click();
  await expect(laidOutText(page, 'Check 1 of 3')).toBeVisible();
  await button(page, 'OK').click();
  await expect(laidOutText(page, 'Check 2 of 3')).toBeVisible();
  // Closed with one check done and two left: the loop has to go on at the second, neither starting
  // anew nor skipping one.
  await reopenAfter(page, 60_000, application);
  await expect(laidOutText(page, 'Check 2 of 3')).toBeVisible();
  await button(page, 'OK').click();
  await expect(laidOutText(page, 'Check 3 of 3')).toBeVisible();
  await button(page, 'OK').click();
  await expect(laidOutText(page, 'C-17 finished?')).toBeVisible();
  await button(page, 'Done').click();
  await expect(callCard(page)).toBeVisible();
  // The number of synchronisations may vary, but at least one is asked for before each change of
  // state. The pattern has no end mark, so more messages may follow state 6.
  await expect
    .poll(() => messages(server))
    .toMatch(
      /^MobileLogin, MobileGetWorkflow(, MobileData)+, state 4(, MobileData)+, state 5(, MobileData)+, state 6/,
    );
  expect(complaints).toEqual([]);
});

test('a gateway without a way to go says so and leaves the screen before it usable', async ({
  page,
  application,
  server,
}) => {
  // The imported object is shared by the tests that run in the same process; without the clone,
  // they would miss the deleted part too.
  const document = structuredClone(example);
  const { Gateway_List: gateway } = document.rootElements._SubProcess_Tour.flowElements;
  // Without its default the gateway has no way left when no condition holds, and that is the case
  // after "End of work". The cast makes the property optional, which TypeScript asks for before a
  // delete.
  delete (gateway as { default?: string }).default;
  await logInToExample(page, application, server, document);
  await button(page, 'End of work').click();
  const notice = page.getByRole('alertdialog').filter({ hasText: 'Erroneous workflow found' });
  await expect(notice).toBeVisible();
  await notice.getByRole('button', { name: 'OK' }).click();
  await expect(notice).toHaveCount(0);
  const refusal = 'Unable to handle gateway because no valid condition was found | elementId: Gateway_List';
  await expect.poll(() => readLog(page)).toContain(refusal);
  // Choosing a call from the same list shows that the failed gateway did not use the screen up.
  await callCard(page).click();
  await expect(button(page, 'Arrived')).toBeVisible();
});

test('a screen that the workflow forgot to draw leads back to the list, also after a restart', async ({
  page,
  application,
  server,
}) => {
  const document = structuredClone(example);
  const { Task_Drive: screen } = document.rootElements._SubProcess_Call.flowElements;
  delete (screen as { layoutTemplates?: object }).layoutTemplates;
  await logInToExample(page, application, server, document);
  await callCard(page).click();
  const notice = page.getByRole('alertdialog').filter({ hasText: 'Erroneous workflow found' });
  await expect(notice).toBeVisible();
  // The notice is not answered before the restart, so it has to come up again by itself. Back then
  // leads to the list, and choosing the call runs into the same notice once more.
  await reopenAfter(page, 60_000, application);
  await notice.getByRole('button', { name: 'Back' }).click();
  await expect(notice).toHaveCount(0);
  await callCard(page).click();
  await expect(notice).toBeVisible();
  const reason = 'elementId: Task_Drive | "confirmation" needs layoutTemplates.base';
  await expect.poll(() => readLog(page)).toContain(reason);
});

test('a button that is tapped several times finishes one step', async ({ page, application, server }) => {
  await logInToExample(page, application, server);
  await callCard(page).click();
  // Both before anything is drawn anew.
  await button(page, 'Arrived').evaluate(async (button: HTMLElement) => {
    button.click();
    // Awaiting null lets only waiting promise callbacks run. The first tap's work gets a hundred
    // turns to go on, but the browser can't draw in between, so the second click meets the same
    // button.
    for (let turn = 0; turn < 100; turn++) await null;
    button.click();
  });
  await expect(laidOutText(page, 'Check 1 of 3')).toBeVisible();

  // Each OK that counts finishes one check, so if two of these taps counted, the second check
  // would be skipped.
  await tapOften(page, button(page, 'OK'), laidOutText(page, 'Check 2 of 3'));
  // Two checks of three are left.
  await button(page, 'OK').click();
  await expect(laidOutText(page, 'Check 3 of 3')).toBeVisible();
  await button(page, 'OK').click();
  await expect(laidOutText(page, 'C-17 finished?')).toBeVisible();
  // The end mark matters here: only synchronisations may follow state 5, so a second state 5 from
  // the doubled tap would fail.
  await expect.poll(() => messages(server)).toMatch(/state 4(, MobileData)+, state 5(, MobileData)*$/);
});

test('a timer that ran out while the application was closed reminds once', async ({
  page,
  application,
  server,
}) => {
  await logInToExample(page, application, server);
  await callCard(page).click();
  await expect(button(page, 'Arrived')).toBeVisible();
  // The timer of the drive runs out during the three minutes in which the application is closed,
  // so the reminder is due at the start.
  await reopenAfter(page, 3 * 60_000, application);
  await expect(page.getByText('Still driving to C-17?')).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByText('Still driving to C-17?')).toBeHidden();
  await button(page, 'Arrived').click();
  await expect(laidOutText(page, 'Check 1 of 3')).toBeVisible();
});
