/*
 * Builds a small workflow of three screens whose fields and buttons hide depending on what was
 * filled in, and walks through it. The conditions of the first screen look at `Values`, those of
 * the second at `Output`. Halfway the phone is killed and started offline, so the second screen
 * has to come back from what the phone has kept.
 */
import { button as footButton, details, page as layout } from '../../server/demo/workflow/layout';
import { end, isSet, screen, start } from '../../server/demo/workflow/steps';
import { expect, test } from '../running-line/phone';
import { button } from '../running-line/working-day';
import { inEnglish, serveWorkflow, textScreen, workingDay } from '../serve-workflow';
import { logIn } from '../technician';

/**
 * Takes over the check that isSet makes, with its entity and name, and turns only its type round.
 */
const isEmpty = (entity: string, name: string) => ({ ...isSet(entity, name), _type: 'FALSY_CHECK' });

/**
 * Both fields are required, yet one is enough to go on: a hidden field mustn't hold up the screen.
 */
const input = (outputId: string, hideIf: object) => ({
  type: 'customInput',
  outputId,
  config: { label: inEnglish(outputId), hideIf, required: true },
});

/**
 * The finished button is taken apart because the condition belongs into its `config`, beside what
 * is there already.
 */
const next = (label: string, hideIf: object) => {
  const { config, ...element } = footButton(label, inEnglish(label));
  return { ...element, config: { ...config, hideIf } };
};

/** Phone and mail hide each other; the way on depends on which of them was filled in. */
const contact = workingDay({
  Start_Day: start('Task_Contact'),
  Task_Contact: screen(
    {
      name: 'Contact',
      layoutTemplates: layout(
        [details(input('phone', isSet('Values', 'mail')), input('mail', isSet('Values', 'phone')))],
        [footButton('next', inEnglish('Next'))],
      ),
    },
    'Task_Way',
  ),
  Task_Way: screen(
    {
      name: 'Way',
      layoutTemplates: layout(
        [],
        [next('Write', isEmpty('Output', 'mail')), next('Call', isSet('Output', 'mail'))],
      ),
    },
    'Task_End',
  ),
  Task_End: textScreen('All done', 'Close', 'End'),
  End: end(),
});

test('of two fields that hide each other one stays, and there is a way on from each', async ({
  application,
  phone,
  server,
}) => {
  serveWorkflow(server, contact);
  let page = await phone.start('online');
  await logIn(page, application, server);
  const [byPhone, byMail] = ['phone', 'mail'].map((id) => page.locator(`#${id} input`));
  await byPhone.fill('0599');
  await expect(byMail).toHaveCount(0);
  // An emptied field counts as not set, which brings the other one back; `fill` on the next line
  // waits for it.
  await byPhone.fill('');
  await byMail.fill('ann@brandt.example');
  await expect(byPhone).toHaveCount(0);
  await byMail.fill('');
  await byPhone.fill('0599 1');
  await expect(byMail).toHaveCount(0);
  await button(page, 'Next').click();
  await expect(button(page, 'Call')).toBeVisible();
  await expect(button(page, 'Write')).toHaveCount(0);

  await phone.kill();
  // The new start gives a new page, and locators made from the old one don't work on it.
  page = await phone.start('offline');
  await button(page, 'Call').click();
  await expect(page.getByText('All done')).toBeVisible();
});
