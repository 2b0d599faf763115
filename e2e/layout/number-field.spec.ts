import { button, details, page as pageOf } from '../../server/demo/workflow/layout';
import { end, screen, start } from '../../server/demo/workflow/steps';
import { inEnglish, serveWorkflow, workingDay } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';

test.use({ userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) AppleWebKit/605.1.15' });

test('an iPhone has a key for the minus beside the button to scan', async ({ page, application, server }) => {
  const config = { inputType: 'number', scannable: true, clearable: true, label: inEnglish('Pressure') };
  const field = details({ type: 'customInput', outputId: 'pressure', config });
  const layoutTemplates = pageOf([field], [button('next', inEnglish('Next'))]);
  const day = {
    Start_Day: start('Task_Pressure'),
    Task_Pressure: screen({ name: 'Pressure', layoutTemplates }, 'End_Day'),
    End_Day: end(),
  };
  serveWorkflow(server, workingDay(day));
  await logIn(page, application, server);

  const pressure = page.locator('#pressure input');
  await pressure.fill('1.013');
  await page.getByRole('button', { name: '±' }).click();
  await expect(pressure).toHaveValue('-1.013');
  await page.locator('oxel-form-field').getByRole('button', { name: 'Pressure' }).click();
  await expect(page.getByRole('dialog', { name: 'Barcode scanner' })).toBeVisible();
});
