import { button, details, fact, input, page as pageOf } from '../../server/demo/workflow/layout';
import { end, screen, start } from '../../server/demo/workflow/steps';
import { inEnglish, serveWorkflow, workingDay } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';

test('a time is taken as the clock shows it, and money as the language writes it', async ({
  page,
  application,
  server,
}) => {
  const fields = details(
    input('Task', 'TimeFrame2Start', inEnglish('From')),
    input('Task', 'PaymentAmountPaid', inEnglish('Paid')),
  );
  const facts = details(fact('Task', 'PaymentAmountPaid', inEnglish('Paid')));
  const next = button('next', inEnglish('Next'));
  const steps = {
    Start_Day: start('Task_Fields'),
    Task_Fields: screen({ name: 'Fields', layoutTemplates: pageOf([fields], [next]) }, 'Task_Facts'),
    Task_Facts: screen({ name: 'Facts', layoutTemplates: pageOf([facts], [next]) }, 'End_Day'),
    End_Day: end(),
  };
  serveWorkflow(server, workingDay(steps));
  await logIn(page, application, server);

  const time = page.getByTestId('TimeFrame2Start').getByRole('button');
  const clock = page.locator('ion-popover');
  await time.click();
  await expect(clock.locator('ion-datetime')).toHaveClass(/datetime-ready/);
  await page.keyboard.press('Escape');
  await expect(clock.locator('ion-datetime')).toHaveCount(0);
  await expect(time).toHaveText('');
  await time.click();
  await clock.getByRole('button', { name: 'OK' }).click();
  await expect(time).toHaveText(/\d\d:\d\d/);

  await page.getByTestId('PaymentAmountPaid').locator('input').fill('1,200');
  await page.locator('oxel-button#next').click();
  await expect(page.getByText('€1,200.00')).toBeVisible();
});
