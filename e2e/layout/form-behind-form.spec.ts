import { button, details, page as pageOf } from '../../server/demo/workflow/layout';
import { end, screen, start } from '../../server/demo/workflow/steps';
import { inEnglish, serveWorkflow, workingDay } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';

const numbers = Array.from({ length: 20 }, (_, at) => at + 1);

/** Higher than the phone. */
function form(name: string, to: string) {
  const fields = numbers.map((number) => ({
    type: 'customInput',
    outputId: `${name}${number}`,
    config: { inputType: 'text', label: inEnglish(`${name} ${number}`) },
  }));
  return screen(
    { name, layoutTemplates: pageOf([details(...fields)], [button('next', inEnglish('Next'))]) },
    to,
  );
}

test('a form begins with its first field, however far down the one before was left', async ({
  page,
  application,
  server,
}) => {
  const day = {
    Start_Day: start('Task_Vehicle'),
    Task_Vehicle: form('vehicle', 'Task_Load'),
    Task_Load: form('load', 'End_Day'),
    End_Day: end(),
  };
  serveWorkflow(server, workingDay(day));
  await logIn(page, application, server);

  await page.locator('#vehicle20 input').fill('clean');
  await expect(page.locator('#vehicle1')).not.toBeInViewport();
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.locator('#load1')).toBeInViewport();
});
