import { button, page as pageOf, pairs } from '../../server/demo/workflow/layout';
import { end, screen, start } from '../../server/demo/workflow/steps';
import { inEnglish, serveWorkflow, workingDay } from '../serve-workflow';
import { logIn } from '../technician';
import { expect, test } from '../trial';

test('half of a small phone shows a date with its time, and a cross that empties it', async ({
  page,
  application,
  server,
}) => {
  const field = (inputType: string, initialValue: string) => ({
    type: 'customInput',
    outputId: inputType,
    config: { inputType, initialValue, label: inputType, clearable: true },
  });
  const fields = pairs(
    field('datetime', '2026-12-24T13:45'),
    field('date', '2026-12-24'),
    field('text', 'WP-7 0148 22B'),
  );
  const layoutTemplates = pageOf([fields], [button('next', inEnglish('Next'))]);
  const steps = {
    Start_Day: start('Task_Fields'),
    Task_Fields: screen({ name: 'Fields', layoutTemplates }, 'End_Day'),
    End_Day: end(),
  };
  serveWorkflow(server, workingDay(steps));
  await page.setViewportSize({ width: 360, height: 640 });
  await logIn(page, application, server);

  const [moment, day] = ['datetime', 'date'].map((type) => page.locator(`#${type} input`));
  const heightOf = async (input: typeof day) => (await input.boundingBox())!.height;
  await expect(moment).toHaveValue('2026-12-24T13:45');
  expect(await heightOf(moment)).toBeGreaterThan(1.5 * (await heightOf(day)));

  await moment.focus();
  const cross = page.getByRole('button', { name: 'Delete' });
  const { width, height } = (await cross.boundingBox())!;
  expect(Math.min(width, height)).toBeGreaterThanOrEqual(44);
  await cross.click();
  await expect(moment).toHaveValue('');
  await expect(day).toHaveValue('2026-12-24');

  const text = page.locator('#text input');
  const room = await text.boundingBox();
  await text.focus();
  await expect(cross).toBeVisible();
  expect(await text.boundingBox()).toEqual(room);
});
