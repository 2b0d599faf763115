import { mergeTests } from '@playwright/test';
import { headline, page as layout, words } from '../server/demo/workflow/layout';
import { test as gallery } from './components/gallery';
import { inEnglish } from './serve-workflow';
import { serveSmallWorkflow } from './small-workflow';
import { laidOutText, logIn } from './technician';
import { expect, test as trial } from './trial';

/** Development builds have the live preview. */
const test = mergeTests(trial, gallery);

test('what the workflow editor changes shows at once', async ({ page, developmentBuild, server }) => {
  serveSmallWorkflow(server);
  await logIn(page, developmentBuild, server);
  await expect(laidOutText(page, 'Good morning')).toBeVisible();

  await page.getByTestId('rootProcessMenuButton').click();
  await page.getByText('Start live preview').click();
  const question = page.getByRole('alertdialog');
  // It takes the focus when it has come, also from a field in it.
  await expect(question).toBeFocused();
  await question.getByRole('textbox').fill(`${server.url.replace('http', 'ws')}/?roomId=42`);
  await question.getByRole('textbox').press('Enter');
  await expect(page.getByText('Successfully connected to live preview server.')).toBeVisible();
  expect(server.world.preview.received.slice(0, 3)).toMatchObject([
    { roomId: 42, resourceId: 'R17' },
    { type: '[AppState] Set State' },
    { activityId: 'Task_Morning' },
  ]);

  server.world.preview.send({
    type: '[OxelEngine] Update Flow Element Definitions',
    flowElementId: 'Task_Morning',
    flowElementDefinition: {
      layoutTemplates: layout([headline(words(inEnglish('Good evening')))], []),
    },
  });
  await expect(laidOutText(page, 'Good evening')).toBeVisible();
});
