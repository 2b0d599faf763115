import { button, details, page as layoutPage } from '../../server/demo/workflow/layout';
import { end, screen, start } from '../../server/demo/workflow/steps';
import { inEnglish, serveWorkflow, workingDay } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';

const options = Array.from({ length: 3000 }, (_, nr) => ({ value: nr, label: `Part ${nr}` }));
const field = { type: 'select', outputId: 'part', config: { label: inEnglish('Part'), options } };
const layoutTemplates = layoutPage([details(field)], [button('next', inEnglish('Next'))]);

test('one of thousands of choices is searched, and shown in its field', async ({
  page,
  application,
  server,
  complaints,
}) => {
  const day = {
    Start_Day: start('Task_Parts'),
    Task_Parts: screen({ name: 'Parts', layoutTemplates }, 'End_Day'),
    End_Day: end(),
  };
  serveWorkflow(server, workingDay(day));
  await logIn(page, application, server);
  const choices = page.locator('oxel-choices-modal');
  for (const part of ['Part 2998', 'Part 7']) {
    await page.locator('#part').click();
    await choices.locator('oxel-searchbar input').fill(part.toLowerCase());
    await expect(choices.getByText('Part 0', { exact: true })).toHaveCount(0);
    await choices.getByText(part, { exact: true }).click();
    await expect(choices).toHaveCount(0);
    await expect(page.locator('#part')).toContainText(part);
  }
  expect(complaints).toEqual([]);
});
